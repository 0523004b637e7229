/*
 * Moves XML text between pugixml and its places of storage. The header's templates fetch a text
 * from the private folder, the archive or the shipped content and have Root parse it; saving goes
 * back through Print and WriteFile. Encrypted files take the same way with an AES step next to the
 * file access.
 */
#include "config/XmlUtils.h"

#include <sstream>

#include "config/AES.h"
#include "config/DbUtil.h"
#include "engine/Content.h"
#include "engine/Files.h"
#include "engine/Report.h"

namespace XmlUtils {
// "Shop" and "Shop.xml" both become "Shop.xml", so a caller may pass either.
static std::string FileOf(const std::string& name) { return name.ends_with(".xml") ? name : name + ".xml"; }

static std::string Found(std::optional<std::string> text, const std::string& name) {
  if (!text) throw std::runtime_error("no document " + name);
  return std::move(*text);
}

namespace detail {
// The returned node belongs to `document`, which must outlive it; `text` need not, since
// load_buffer copies it. An empty name accepts any root element.
pugi::xml_node Root(pugi::xml_document& document, const std::string& text, const std::string& name) {
  auto result = document.load_buffer(text.data(), text.size());
  if (!result) throw std::runtime_error(result.description());
  auto root = document.document_element();
  if (!name.empty() && root.name() != name) throw std::runtime_error(std::string(root.name()) + " in place of " + name);
  return root;
}
std::string Print(const pugi::xml_document& document) {
  std::ostringstream text;
  document.save(text, "  ", pugi::format_default, pugi::encoding_utf8);
  return text.str();
}
std::string ReadFile(const std::string& name) { return Found(Files::Private().Read(FileOf(name)), name); }
void WriteFile(const std::string& name, const std::string& bytes) {
  if (!Files::Private().Write(FileOf(name), bytes)) throw std::runtime_error("cannot write " + FileOf(name));
}
std::string FromArchive(const std::string& name) { return DbUtil::LoadBytes(name); }
std::string Shipped(const std::string& name) { return Found(Content::Read(FileOf(name)), name); }
void Report(const std::string& name, const std::exception& fault) { ::Report(name + ".xml: " + fault.what()); }
}  // namespace detail

XmlVersion VersionOf(const std::string& text) {
  pugi::xml_document document;
  auto root = detail::Root(document, text, "");
  XmlVersion version{root.attribute("xmlns:v").value(), true};
  // An absent attribute reads as an empty string, so isMultiple stays true; any other text must
  // parse as a bool, or the whole document is refused.
  if (std::string multiple = root.attribute("xmlns:multiple").value(); !multiple.empty()) {
    auto value = Texts::Parse<bool>(multiple);
    if (!value) throw std::runtime_error("'" + multiple + "' is neither True nor False");
    version.isMultiple = *value;
  }
  return version;
}

void SaveEncrypted(const std::string& fileName, const std::string& text) {
  detail::WriteFile(fileName, AES::AESEncrypt(text));
}
std::string LoadEncrypted(const std::string& fileName) { return AES::AESDecrypt(detail::ReadFile(fileName)); }
}  // namespace XmlUtils
