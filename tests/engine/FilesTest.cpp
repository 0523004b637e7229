/*
 * Exercises the private folder and the two stores built on it, against real files in a temporary
 * folder. Names must stay inside the folder, and preferences and credentials must come back as
 * they were set. Files::SetPrivate switches folders in mid-test, which makes Preferences forget
 * what it holds and read the file again. The last test changes the environment of the whole
 * process and has to put it back.
 */
#include "engine/Files.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/Credentials.h"
#include "engine/Preferences.h"
#include "engine/TemporaryFolder.h"

namespace {
using FilesTest = TemporaryFolder;

TEST_F(FilesTest, NoNameLeavesTheFolder) {
  const Files& files = Files::Private();
  // A real file just outside, so that a name that got through would find something to read or
  // delete. Its removal at the end succeeds only if it is still there.
  std::ofstream(Path() + "/../outside.txt") << "untouched";
  for (const char* name : {"../outside.txt", "a/../../outside.txt", "/etc/passwd", "..", "a\\..\\..\\outside.txt"}) {
    EXPECT_FALSE(files.Read(name)) << name;
    EXPECT_FALSE(files.Write(name, "x")) << name;
    EXPECT_FALSE(files.Delete(name)) << name;
    EXPECT_FALSE(files.Exists(name)) << name;
  }
  // The length is given because a plain C string would end at the zero byte and ask for a harmless
  // "a".
  EXPECT_FALSE(files.Path(std::string_view("a\0b", 3)));
  EXPECT_FALSE(files.Delete("")) << "the folder itself stays";
  EXPECT_TRUE(std::filesystem::remove(Path() + "/../outside.txt"));
}

TEST_F(FilesTest, FilesAreReplacedWhole) {
  const Files& files = Files::Private();
  // Zero bytes, and far more of them than the text they replace: content must not be treated as a
  // C string.
  std::string bytes(100000, '\0');
  // The doubled slash names the same file as the next line, which is why the list below has one
  // entry. Dots within a name are allowed; only a part that is .. climbs.
  EXPECT_TRUE(files.Write("a/b//c..png", "first"));
  EXPECT_TRUE(files.Write("a/b/c..png", bytes));
  EXPECT_EQ(files.Read("a/./b/c..png"), bytes);
  EXPECT_EQ(files.Size("a/b/c..png"), 100000);
  EXPECT_FALSE(files.Write("a/b", "a folder is no file"));
  EXPECT_EQ(files.List(), std::vector<std::string>{"a/b/c..png"});
  // Deleting a folder takes along what lies in it.
  EXPECT_TRUE(files.Delete("a"));
  EXPECT_FALSE(files.Read("a/b/c..png"));
}

TEST_F(FilesTest, PreferencesKeepKindsAndSurviveACutFile) {
  Preferences::SetInt("zero", 0);
  Preferences::SetFloat("volume", 0.1f);
  // Holds a real line break as well as a backslash followed by n, which must not turn into each
  // other on the way through the file.
  Preferences::SetString("name", "tab\t\\n 名\n");
  Preferences::SetString("z last", "value");
  EXPECT_TRUE(Preferences::Save());
  Files::SetPrivate(Path() + "/other");
  // Asking in the other folder is what drops the values in memory; after the switch back they can
  // only come from the file.
  EXPECT_FALSE(Preferences::Has("zero"));
  Files::SetPrivate(Path());
  EXPECT_TRUE(Preferences::Has("zero"));
  // A stored 0 is a value, so the fallback of 7 is not used.
  EXPECT_EQ(Preferences::GetInt("zero", 7), 0);
  EXPECT_EQ(Preferences::GetInt("absent", 7), 7);
  EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
  EXPECT_EQ(Preferences::GetString("name"), "tab\t\\n 名\n");
  EXPECT_EQ(Preferences::GetString("zero", "another kind"), "another kind");

  Preferences::Delete("zero");
  EXPECT_TRUE(Preferences::Save());
  Files::SetPrivate(Path() + "/other");
  Preferences::Has("");  // looks into the other folder, so that the first is read anew
  // Three bytes off the end hit the entry written last, "z last". The entries before it must
  // survive.
  std::filesystem::resize_file(Path() + "/preferences.txt",
                               std::filesystem::file_size(Path() + "/preferences.txt") - 3);
  Files::SetPrivate(Path());
  EXPECT_FALSE(Preferences::Has("zero"));
  EXPECT_FALSE(Preferences::Has("z last")) << "a value cut short is no value";
  EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
}

TEST_F(FilesTest, FoldersAndCredentialsAreForTheirUserOnly) {
  Files::SetPrivate(Path() + "/new");
  EXPECT_TRUE(Files::Private().Write("in/here.txt", ""));
  // The folders made on the way to a file get the same narrow rights as the top one.
  for (const char* folder : {"/new", "/new/in"})
    EXPECT_EQ(std::filesystem::status(Path() + folder).permissions(), std::filesystem::perms::owner_all) << folder;
  Files::SetPrivate(Path());
  EXPECT_TRUE(Credentials::Set("token", "s3cret\n"));
  EXPECT_EQ(Credentials::Get("token"), "s3cret\n");
  struct stat file;
  ASSERT_EQ(stat((Path() + "/credentials.txt").c_str(), &file), 0);
  EXPECT_EQ(file.st_mode & 0777, 0600u);
  Credentials::Delete("token");
  EXPECT_FALSE(Credentials::Get("token"));
  // Deleting the last credential leaves an empty file behind, not none.
  EXPECT_EQ(Files::Private().Read("credentials.txt"), "");
}

// A stand-in for the desktop's tool that keeps the secret in a file named after the key.
TEST_F(FilesTest, CredentialsPreferTheDesktopsSecretService) {
  std::string tool = Path() + "/secret-tool";
  // The loop leaves the last argument in key. The secret comes through standard input, and the cd
  // makes its file land in the test's folder.
  std::ofstream(tool) << "#!/bin/sh\ncd " << Path() << "\nfor key; do :; done\n"
                      << "case $1 in store) cat >$key;; lookup) cat $key;; clear) rm $key;; esac\n";
  std::filesystem::permissions(tool, std::filesystem::perms::owner_all);
  // Copied before they are changed, to be restored below. Both must be set, since a string can't
  // be made from a null pointer.
  std::string path = getenv("PATH"), home = getenv("IVRALAN_HOME");
  // In front of the old path, so this tool is found before an installed one, while the shell and
  // its commands are still found.
  setenv("PATH", (Path() + ":" + path).c_str(), 1);
  setenv("XDG_DATA_HOME", Path().c_str(), 1);
  setenv("DBUS_SESSION_BUS_ADDRESS", "stand-in", 1);
  unsetenv("IVRALAN_HOME");
  Files::SetPrivate("");
  EXPECT_TRUE(Credentials::Set("token", "s3cret"));
  EXPECT_EQ(Files(Path()).Read("token"), "s3cret");
  // The secret must not be written to the file as well while the service takes it.
  EXPECT_FALSE(Files::Private().Exists("credentials.txt"));
  EXPECT_EQ(Credentials::Get("token"), "s3cret");
  std::filesystem::remove(tool);
  EXPECT_TRUE(Credentials::Set("token", "newer")) << "the service is gone: the file serves";
  EXPECT_EQ(Credentials::Get("token"), "newer");
  // The checks above do not end the test when they fail, so these lines still run and later tests
  // get their environment back.
  setenv("PATH", path.c_str(), 1);
  unsetenv("XDG_DATA_HOME"), unsetenv("DBUS_SESSION_BUS_ADDRESS");
  setenv("IVRALAN_HOME", home.c_str(), 1);
}
}  // namespace
