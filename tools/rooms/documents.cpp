// What is wrong in the documents. What their keys mean stands in their rows (game/services/data_keys.hpp).
#include "engine/core/files.hpp"
#include "game/services/data_keys.hpp"
#include "game/services/job_kinds.hpp"
#include "tools/rooms/rooms.hpp"
#include <climits>

namespace {
// Holds the JSON documents under data/ against the forms in the DataKey rows and gives back faults
// as "path:line: what". For each text, find_lines ties the parsed values to their lines; then
// check goes down value and form together, with check_keys for dictionaries whose keys have rows
// and wrong for single values. A fault finds its line by the address of its value, so the parsed
// tree must stay in place until the end.
std::string words_of(std::string_view form) { return std::string(form.substr(0, form.find(": "))); }

struct Document {
  std::string path;
  std::vector<std::string> faults;
  std::map<const Value *, int> lines;
  Mentioned named;

  // Where each value begins: the reader of JSON keeps no lines, but their order.
  void find_lines(std::string_view text, const Value &all) {
    std::vector<int> found;
    // One set of keys for each dictionary still open: a key may stand in two dictionaries, but not
    // twice in one.
    std::vector<std::set<std::string_view>> open;
    int line = 1;
    for (size_t i = 0; i < text.size(); i++) {
      size_t from = i;
      if (text[i] == '\n') line++;
      if (std::string_view(" \t\r\n,:]}").find(text[i]) != text.npos) {
        if (text[i] == '}') open.pop_back();
        continue;
      }
      // A string is passed over whole, an escape as two characters, so brackets and colons inside
      // it count for nothing. With a colon after it, it is a key, and gets no entry in found.
      if (text[i] == '"') {
        while (text[++i] != '"') i += text[i] == '\\';
        if (text[text.find_first_not_of(" \t\r\n", i + 1)] == ':') {
          std::string_view key = text.substr(from + 1, i - from - 1);
          if (!open.back().insert(key).second) add(line, format("\"%s\" stands here twice", {std::string(key)}));
          continue;
        }
      } else if (text[i] == '{')
        open.emplace_back();
      else if (text[i] != '[')
        i = text.find_first_of(" \t\r\n,]}", i) - 1;
      found.push_back(line);
    }
    size_t n = 0;
    auto walk = [&](auto &self, const Value &v) -> void {
      // A parent comes before its items here as in the text, so the n-th value met takes the n-th
      // line found. This needs items() in the order of the text.
      lines[&v] = found[n++];
      for (auto &[_, item] : v.items()) self(self, item);
    };
    // A doubled key leaves two lines in found where the tree may hold one value, and all lines
    // after it would shift.
    if (faults.empty()) walk(walk, all);
  }

  void add(int line, const std::string &what) { faults.push_back(format("%s:%d: %s", {path, line, what})); }
  void add(const Value &v, const std::string &what) { add(lines[&v], what); }

  // A value that is neither list nor dictionary; what is wrong with it, or "".
  std::string wrong(const Value &v, const std::string &form, bool choice = false) {
    if (holds(form, "/")) {
      for (const std::string &one : split(form, "/"))
        if (wrong(v, one, true).empty()) return "";
      return format("%s is none of %s", {shown(v), join(split(form, "/"), ", ")});
    }
    std::string text = v("");
    bool said = v.kind() == Value::TEXT;
    if (form == "yes") return v.kind() == Value::BOOL ? "" : shown(v) + " is neither true nor false";
    if (form == "|" || form == "$") return said ? "" : shown(v) + " is no text";
    if (form == "#" || form == "!#") {
      if (form == "!#" && begins(text, "!")) text.erase(0, 1);
      return is_color(text) ? "" : shown(v) + " is no colour";
    }
    if (form[0] == '$') {
      const std::vector<std::string> &known = words(form.substr(1));
      // A known word that ends in ":" lets through whatever begins with it, as "door:" does
      // "door:cave". Only a text that fits goes into named.
      for (const std::string &k : known)
        if (said && (text == k || (ends(k, ":") && begins(text, k)))) return named.add(form.substr(1), text), "";
      return format("%s is no %s; the nearest is \"%s\"", {shown(v), form.substr(1), nearest(text, known)});
    }
    KeyForm::Field limits = KeyForm(form).fields[0];
    // A choice without a lower limit is a word to be matched exactly. The "?" is never shown: the
    // caller only asks whether the answer is empty.
    if (choice && limits.least == -INFINITY) return said && text == form ? "" : "?";
    if (!v.is_number()) return shown(v) + " is no number";
    if (v(0.) < limits.least) return format("%s is less than %s", {v(0.), limits.least});
    return v(0.) > limits.most ? format("%s is more than %s", {v(0.), limits.most}) : "";
  }
  static std::string shown(const Value &v) { return trim(to_json(v)).substr(0, 60); }
  static const std::vector<std::string> &words(const std::string &list) {
    // Each list is fetched once; references into a std::map stay good when others are added.
    static std::map<std::string, std::vector<std::string>> asked;
    auto [known, fresh] = asked.try_emplace(list);
    if (fresh) known->second = row<WordList>(list)->all();
    return known->second;
  }

  void check(const Value &v, std::string form) {
    if (ends(form, "!")) form.pop_back();
    size_t equals = form.find('=');
    // The first "=" parts the form of the ids from that of the items, so this comes before the
    // other tests: in "$a=#..." the dots belong to the items. After "<" or ">" it belongs to a
    // limit instead.
    if (equals != form.npos && !among(form.substr(equals - 1, 1), "< >")) {
      if (v.kind() != Value::DICT) return add(v, "here stands a dictionary, {...}");
      for (auto &[id, item] : v.items()) {
        if (std::string what = wrong(id, form.substr(0, equals)); !what.empty()) add(item, what);
        check(item, form.substr(equals + 1));
      }
    } else if (ends(form, "...")) {
      form.resize(form.size() - 3);
      // A single value may stand without its list: "#..." takes one colour as well as a list of
      // them.
      if (v.kind() != Value::LIST) return check(v, form);
      for (auto &[_, item] : v.items()) check(item, form);
    } else if (form[0] == '<') {
      check_keys(v, split(form.substr(1, form.size() - 2), "+"));
    } else if (holds(form, ",")) {
      std::vector<std::string> parts = split(form, ",");
      if (v.kind() != Value::LIST || v.size() != parts.size())
        return add(v, format("here stands a list, [%s]", {form}));
      for (size_t i = 0; i < parts.size(); i++) check(v.at(i), parts[i]);
    } else if (std::string what = wrong(v, form); !what.empty())
      add(v, what);
  }

  void check_count(const Value &job) { // whoever takes it must be able to finish it
    // A kind that has no such function gets INT_MAX, which no count exceeds, so it brings no
    // fault.
    auto there = GameState::job_kind(job).there;
    if (int n = there ? there(job) : INT_MAX; n < GameState::job_count(job))
      add(job["count"] ? job["count"] : job,
        format("asks for %d, but there are %d at one visit", {GameState::job_count(job), n}));
  }
  void check_keys(const Value &v, const std::vector<std::string> &sorts) {
    if (v.kind() != Value::DICT) return add(v, "here stands a dictionary, {...}");
    size_t sound = faults.size();
    std::vector<std::string> known;
    // The dot keeps the sort "job" from taking "jobs.x"; "job.count" goes into known as "count".
    for (const DataKey &k : rows<DataKey>())
      for (const std::string &sort : sorts)
        if (std::string key = k.key; begins(key, sort + ".")) {
          known.push_back(key.substr(sort.size() + 1));
          std::string form = words_of(k.form);
          if (const Value &item = v[known.back()])
            check(item, form);
          else if (ends(form, "!"))
            add(v, format("\"%s\" is missing", {known.back()}));
        }
    for (auto &[key, item] : v.items())
      if (std::find(known.begin(), known.end(), key) == known.end())
        add(item, format("nobody reads \"%s\"; the nearest is \"%s\"", {key, nearest(key, known)}));
    // Only a job whose own keys and values brought no fault is counted, since check_count relies
    // on them.
    if (sorts[0] == "job" && faults.size() == sound) check_count(v);
  }
};
} // namespace

std::vector<std::string> document_faults(const std::string &path, const std::string &text, Mentioned *named) {
  Document d{path, {}, {}, {}};
  std::string fault;
  Value all = json(text, &fault);
  if (!all) return {path + " is not valid JSON: " + fault};
  d.find_lines(text, all);
  // The values have no lines yet if a key is doubled, so nothing else is checked.
  if (!d.faults.empty()) return d.faults;
  std::string name = path.substr(0, path.find_first_of("/.", 5)).substr(5); // data/jobs/haven.json is of the jobs
  // Without a row of its own, the name becomes the sort whose keys the document may hold.
  const DataKey *own = row<DataKey>(name);
  d.check(all, own ? words_of(own->form) : "<" + name + ">");
  if (named)
    for (auto &[list, names] : d.named) (*named)[list].merge(names);
  return d.faults;
}

std::vector<std::string> document_faults(Mentioned *named) {
  std::vector<std::string> all, folders{"", "systems/"};
  // A file data/jobs.json has data/jobs/ searched as well, by cutting off the five characters of
  // ".json".
  for (const std::string &file : files::list("data", ".json")) folders.push_back(file.substr(0, file.size() - 5) + "/");
  for (const std::string &folder : folders)
    for (const std::string &file : files::list("data/" + folder, ".json")) {
      std::string path = "data/" + folder + file;
      for (const std::string &fault : document_faults(path, files::read(path).value_or(""), named))
        all.push_back(fault);
    }
  return all;
}
