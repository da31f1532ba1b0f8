/*
 * Builds whole packages and checks what surrounds the single assets: default sources, warnings,
 * the script archive, the file lists with versions and hashes, incremental builds, releases and
 * enciphered bundles. Most tests write a PackingFolder, pack it, change a source and pack again,
 * then compare report lines or complete output folders. The incremental tests rely on
 * build-cache.json in the output folder, so packing to another output name gives a build from
 * scratch. The theories at the end fix the exact text of errors.
 */
using System.Text.Json;
using Client.Core;
using Client.Res;
using EbonEngine;
using Travix;

namespace Packer.Tests;

public class PackageTests
{
    /// <summary>
    /// A small game with two plain files and two scripts. Tests depend on these counts, on version
    /// 3 and on the exact content of platform.lua. The path after 'key' is relative to the folder
    /// 'files'.
    /// </summary>
    static PackingFolder Game() => new(
        ("package.txt", "version 3\nkey scriptspak/seed.txt -- as engineconfig.lua says"),
        ("files/scriptspak/seed.txt", "seed\n"),
        ("files/platform/platform.lua", "PlatformTable = {}"),
        ("scripts/main.lua", "print 'main'"),
        ("scripts/core/global.lua", "function traceback(text) return text end"));

    [Fact]
    public void A_game_gets_the_default_sources_until_it_has_its_own()
    {
        using var folder = new PackingFolder(("scripts/other.lua", ""), ("package.txt", "platform linux\nkey seed.txt"), ("files/seed.txt", "seed"));
        // The warning is expected as the last line of the report.
        Assert.Contains("there is no scripts/main.lua", folder.Pack()[^1]);

        folder.Write("scripts/main.lua", "");
        Assert.DoesNotContain(folder.Pack(), line => line.StartsWith("warning"));
        Assert.Contains("lua_key_path = [[seed.txt]]", folder.PackedText("scriptspak/engineconfig.lua"));
        // With no title or package name set, both are taken from the name of the source folder,
        // which is 'sources' in a PackingFolder.
        Assert.Equal("""{ "PackageName": "ebon.sources", "Title": "sources", "HasExitDialog": true }""", folder.PackedText("host.json").Trim());
        Assert.NotEmpty(folder.Packed("misc/linux/effect.json"));

        // A file of the game's own replaces the default at the same path, and removing it brings
        // the default back in the next run.
        folder.Write("files/platform/platform.lua", "PlatformTable = {}");
        folder.Pack();
        Assert.Equal("PlatformTable = {}", folder.PackedText("platform/platform.lua"));
        folder.Remove("files/platform/platform.lua");
        folder.Pack();
        Assert.Contains("skip_update = 1", folder.PackedText("platform/platform.lua"));
    }

    [Fact]
    public void A_source_in_the_wrong_place_is_reported_in_every_run()
    {
        // The order is that of the warnings, because the sequences are compared as they are.
        string[] misplaced = ["bundles/gui/UI/bag.txt", "bundles/hit.effect", "bundles/lamp.bundle.txt", "sound/bell.bundle"];
        // These sources are in their proper places and must cause no warning; parts.bundle may lie
        // outside of 'bundles' because it is only included.
        using var folder = new PackingFolder(("scripts/main.lua", ""), ("parts.bundle", "mesh m\n  box 1 1 1"), ("bundles/lamp.bundle", "include parts.bundle"),
            ("bundles/effect/hit.effect", "object hit"), ("bundles/model/npc/guard.model", "skeleton bones\n  hips 0 1 0"));
        foreach (string file in misplaced) folder.Write(file, "");
        // The second run finds everything up to date and must still warn. The path is the word
        // after 'warning:'.
        for (int run = 0; run < 2; run++)
            Assert.Equal(misplaced, folder.Pack().Where(static line => line.StartsWith("warning: ")).Select(static line => line.Split(' ')[1]));
    }

    [Fact]
    public void A_style_of_ones_own_may_use_the_built_in_atlas()
    {
        // There is no source for the atlas 'plain' here; naming it in style.txt has to be enough
        // to get it packed.
        using var folder = new PackingFolder(("scripts/main.lua", ""), ("style.txt", "atlas plain\nfont semibold 20"),
            ("bundles/gui/UI/hello.bundle", "window hello 640 320\n  sprite page fill"));
        folder.Pack();
        Assert.NotEmpty(folder.Packed("assetbundle/android/gui/Atlas/plain.ebon3d"));
    }

    [Fact]
    public void A_bundle_whose_name_has_a_dot_in_it_can_be_found()
    {
        // The part '.v2' belongs to the name and must not be taken for a file extension.
        using var folder = new PackingFolder(("bundles/gui/UI/shop.v2.bundle", "window shop.v2 640 320"));
        folder.Pack();
        Assert.NotEmpty(folder.Packed("assetbundle/android/gui/UI/shop.v2.ebon3d"));
    }

    [Fact]
    public void A_package_has_its_files_its_scripts_and_lists_that_name_them_all()
    {
        using var folder = Game();
        // This is not valid JSON and lies in a folder that starts with a dot. It must be neither
        // checked nor packed, so the archive below has just two entries.
        folder.Write("scripts/.vscode/settings.json", "{ // an editor's");
        folder.Pack();

        Assert.Equal("3", folder.PackedText("version/version.txt"));
        // The key comes from the content of the file that package.txt names as 'key', including
        // its line break.
        var scripts = new ScriptArchive(folder.Packed("scriptspak/android/game.pak"), ScriptArchive.KeyOf("seed\n"));
        Assert.Equal(["lua_source/core/global.lua", "lua_source/main.lua"], scripts.Entries.Select(entry => entry.Name));

        var listed = JsonDocument.Parse(folder.Packed("pack/rawpack/local_res.json")).RootElement;
        // local_res.json cannot list itself, as it would have to contain its own hash. Names in
        // the lists start with a slash, which [1..] removes.
        var packaged = folder.All("output/package").Keys.Where(file => !file.EndsWith("local_res.json"));
        Assert.Equal(packaged.Order(), listed.EnumerateObject().Select(file => file.Name[1..]).Order());
        // The remote list leaves out everything under version/remote/, where it lies itself, and
        // local_res.json as well.
        var remote = JsonDocument.Parse(folder.Packed("version/remote/android_remote_file.json")).RootElement;
        Assert.Equal(packaged.Where(static file => !file.StartsWith("version/remote/")).Order(),
            remote.EnumerateObject().Select(static file => file.Name[1..]).Order());
        var platform = listed.GetProperty("/platform/platform.lua");
        // The version is that of package.txt, and 'PlatformTable = {}' is 18 bytes long.
        Assert.Equal((3, 18, BuildGraph.Md5("PlatformTable = {}"u8.ToArray())),
            (platform.GetProperty("version").GetInt32(), platform.GetProperty("size").GetInt32(), platform.GetProperty("md5").GetString()));
    }

    [Fact]
    public void Only_what_has_changed_is_written_again()
    {
        using var folder = Game();
        folder.Pack();
        // The space before the 0 matters: without it '10 of 12' would pass too.
        Assert.All(folder.Pack(), line => Assert.Contains(" 0 of ", line));

        folder.Write("files/platform/platform.lua", "PlatformTable = nil");
        folder.Remove("scripts/main.lua");
        // Only one of the two files has changed. All scripts share one archive, so removing one of
        // them rewrites that archive.
        Assert.Equal(["files    1 of 2 written", "scripts  1 of 1 written"], folder.Pack().Take(2));
        Assert.Equal("PlatformTable = nil", folder.PackedText("platform/platform.lua"));
        // The update folder has to follow both the edit and the removal.
        Assert.Equal(folder.All("output/package"), folder.All("output/update"));

        folder.Remove("files/platform/platform.lua");
        folder.Pack();
        // A removed source must take its packed file with it.
        Assert.DoesNotContain("package/platform/platform.lua", folder.All("output").Keys);
    }

    [Fact]
    public void The_outputs_of_a_killed_run_are_rebuilt()
    {
        using var folder = Game();
        folder.Pack();
        string cache = Path.Combine(folder.Output, "build-cache.json"), left = "";
        folder.Write("files/platform/platform.lua", "PlatformTable = 42");
        // The callback runs at each report line, so 'left' ends up as the cache stood at the last
        // one. Putting it back afterwards imitates a run that was killed before it finished its
        // bookkeeping.
        folder.Pack(report: _ => left = File.ReadAllText(cache));
        File.WriteAllText(cache, left);

        // The source is again as in the first run while the output still holds 42. A packer that
        // trusted the old record would leave it there.
        folder.Write("files/platform/platform.lua", "PlatformTable = {}");
        folder.Pack();
        Assert.Equal("PlatformTable = {}", folder.PackedText("platform/platform.lua"));
    }

    [Fact]
    public void The_folder_of_an_update_may_be_moved_to_a_server()
    {
        using var folder = Game();
        folder.Write("files/levels/1.txt", "");
        folder.Pack();
        // After the move there is no update folder, so the next run must fill a new one with
        // everything, including files that have not changed.
        Directory.Move(Path.Combine(folder.Output, "update"), Path.Combine(folder.Output, "v1"));
        folder.Remove("files/levels/1.txt");
        folder.Pack();
        Assert.Equal(folder.All("output/package"), folder.All("output/update"));
    }

    [Fact]
    public void An_edit_that_is_saved_during_a_build_and_undone_afterwards_leaves_no_trace()
    {
        using var folder = new PackingFolder(("files/dot.picture", "size 1 1\nfill leaf"), ("bundles/dot.bundle", "texture dot\n  size 1 1\n  fill leaf"));
        folder.Write("palette.txt", "leaf 00ff00");
        // The callback changes the palette while the build is running, so some inputs may be read
        // before the edit and others after it. If the cache recorded one state for output made
        // from the other, the undone edit would leave the wrong colour behind.
        folder.Pack(report: _ => folder.Write("palette.txt", "leaf ff0000"));
        folder.Write("palette.txt", "leaf 00ff00");
        folder.Pack();
        // The separate folder has no cache, which makes it the reference for the comparison.
        folder.Pack("clean");
        Assert.Equal(folder.All("clean/package"), folder.All("output/package"));
    }

    [Fact]
    public void The_output_is_not_packed_into_itself()
    {
        using var folder = Game();
        // This output folder lies inside of 'files', whose content is copied into the package;
        // each run would pick up the result of the last.
        Assert.StartsWith("files: the output lies in this folder", Assert.Throws<SourceError>(() => folder.Pack("sources/files/out")).Message);
    }

    [Fact]
    public void The_same_sources_give_the_same_bytes()
    {
        using var folder = Game();
        // The sources use what involves chance: specks, roughness, variation, scattering and noise
        // in images and sound. The random numbers must come out the same in every run.
        folder.Write("bundles/hill.bundle", """
            texture stones
              size 32 32
              specks 20 3 3 808080 varied 0.3
            mesh rocks
              ball 1 rough 0.3 1.5 scatter 5 4 1 4 7 color 808080 varied 0.5
            sound wind
              noise 0.2
            """);
        folder.Write("maps/field.map", "size 8 8\nground\n  noise 20602080 3\nmesh bush\n  ball 0.5\nscatter bush 3");
        folder.Pack("one");
        folder.Pack("two");
        // Everything in the two output folders is compared, not just the packages.
        Assert.Equal(folder.All("one"), folder.All("two"));
    }

    [Fact]
    public void A_file_that_has_changed_since_the_last_release_needs_a_higher_version()
    {
        using var folder = Game();
        folder.Pack();
        // A release is remembered by keeping its list of files as a source, which 'since' then
        // names.
        folder.Write("release-3.json", folder.Packed("pack/rawpack/local_res.json"));
        // The same version is accepted as long as nothing differs from the release.
        PackVersion(3);
        folder.Write("files/platform/platform.lua", "PlatformTable = nil");
        Assert.Equal("package.txt: 'version' must be higher than 3, the last release: since then platform/platform.lua has changed",
            Assert.Throws<SourceError>(() => PackVersion(3)).Message);

        folder.Write("files/misc/new.txt", "new");
        PackVersion(4);
        var listed = JsonDocument.Parse(folder.Packed("version/remote/android_remote_file.json")).RootElement;
        // The unchanged seed keeps version 3 from the release list; the edited file and the new
        // one get 4.
        Assert.Equal([3, 4, 4], new[] { "scriptspak/seed.txt", "platform/platform.lua", "misc/new.txt" }
            .Select(file => listed.GetProperty("/" + file).GetProperty("version").GetInt32()));

        void PackVersion(int version)
        {
            folder.Write("package.txt", $"version {version}\nkey scriptspak/seed.txt\nsince release-3.json");
            folder.Pack();
        }
    }

    [Fact]
    public void Enciphered_bundles_open_for_a_client_with_the_packages_name()
    {
        using var folder = new PackingFolder(
            ("package.txt", "encipher com.example.game"),
            ("bundles/a.bundle", "material m b:t"),
            ("bundles/b.bundle", "shaders t.shader"),
            ("t.shader", "shader \"t\""));
        folder.Pack();
        string file = Path.Combine(folder.Output, "package/assetbundle/android/b.ebon3d");
        using var stage = new Stage();
        // A plain open must fail, which shows that the bundle really is enciphered.
        Assert.Throws<InvalidDataException>(() => AssetBundle.Open(file));
        // These settings are static and outlive the test, so they are put back even if the
        // assertion fails.
        bool enabled = TextEncrypt.Enabled;
        uint key = TextEncrypt.Key;
        try
        {
            TextEncrypt.Enabled = true;
            TextEncrypt.Key = TextEncrypt.KeyOf("com.example.game");
            Assert.Equal("b", BundleFiles.LoadBundleFromEncryptFile(file)!.Name);
        }
        finally
        {
            TextEncrypt.Enabled = enabled;
            TextEncrypt.Key = key;
        }
    }

    [Theory]
    [InlineData("package.txt", "title X\n  version 7")]
    [InlineData("palette.txt", "leaf 00ff00\n  bark 804020")]
    [InlineData("files/dot.picture", "size 4 4\nfill ffffff\n  circle 2 2 1 000000")]
    [InlineData("bundles/a.bundle", "include empty.txt\n  text a \"A\"")]
    [InlineData("bundles/a.bundle", "mesh a\n  box 1 1 1\n    ball 0.5")]
    [InlineData("bundles/a.bundle", "material a Lit\n  number _Gloss 1\n    color _Color ffffff")]
    [InlineData("bundles/a.bundle", "clip a 1\n  self\n    move 0 0 0 0  1 0 1 0\n      turn 0 0 0 0")]
    [InlineData("bundles/a.bundle", "object a\n  Light\n    Intensity 2\n      Range 5")]
    [InlineData("bundles/gui/UI/a.bundle", "window a 40 30\n  group list\n    UIScrollView\n    group row\n      off\n        at 5 5")]
    [InlineData("bundles/story/a.bundle",
        "clip c 1\ncontroller m c\nstory a\n  cutscene 2\n    track A\n      play 0 c\n  object A\n    Animator\n      controller m\n    at 0 0 0\n      turn 0 9 0")]
    [InlineData("bundles/a.model", "texture t from dot.png\n  material m")]
    [InlineData("bundles/a.model", "texture t\n  size 1 1\nmaterial m\n  texture _MainTex t\n    number _Gloss 1")]
    [InlineData("bundles/a.model", Figure + "animations b on s\n  clips a\n    clip run 1")]
    [InlineData("bundles/a.model", Figure + "part p on s\n  ball 1\nmaterial m\nwhole w p m a baked\n  lod 5 p\n    event stat 1 1")]
    [InlineData("bundles/effect/a.effect", "webp w\n  size 1 1\nmaterial m J/Particles/Additive\n  texture _MainTex w\n    queue 3000")]
    [InlineData("maps/a.map", "size 4 4\nprop sign from dot.png\n  place sign 1 1")]
    public void A_line_that_is_indented_too_far_is_reported(string file, string source)
    {
        // empty.txt and dot.png exist for the cases that refer to them, so that the indentation is
        // the only error.
        using var folder = new PackingFolder((file, source), ("empty.txt", ""), ("bundles/other.bundle", "text other \"\""));
        folder.Write("dot.png", new Image(1, 1).EncodePng());
        string[] lines = source.Split('\n');
        Assert.Equal($"{file}:{lines.Length}: '{lines[^1].Trim().Split(' ')[0]}' has no effect here: is it indented too far?",
            Assert.Throws<SourceError>(() => folder.Pack()).Message);
    }

    /// <summary>
    /// Ends with a line break, so a case can go on with its own lines.
    /// </summary>
    const string Figure = "skeleton s\n  hips 0 1 0\nanimations a on s\n  clip stat 1\n";

    [Theory]
    [InlineData("package.txt", "version none", "package.txt:1: 'none' is no whole number from 1 on")]
    [InlineData("package.txt", "platform android\n\nlevl 40",
        "package.txt:3: there is no setting 'levl': title, exitdialog, platform, version, level, key, encipher, since")]
    [InlineData("package.txt", "key \"x", "package.txt:1: the text has no closing quote")]
    [InlineData("package.txt", "\uFEFFversion\tnone", "package.txt:1: 'none' is no whole number from 1 on")]
    [InlineData("package.txt", "platform ../..", "package.txt:1: '../..' is no name of letters and digits, with dots or dashes between them")]
    [InlineData("bundles/gui/UI/shop.bundle", "window bag 40 30", "bundles/gui/UI/shop.bundle:1: the window must be called like its file: 'shop'")]
    [InlineData("package.txt", "key seed.txt", "package.txt:1: there is no file 'files/seed.txt'")]
    [InlineData("package.txt", "since old.json\nversion 2", "old.json:2: 'x' is an invalid start of a value.")]
    [InlineData("scripts/main.lua", "local a\nif a the end", "scripts/main.lua:2: 'then' expected near 'the'")]
    [InlineData("scripts/灯.lua", "", "scripts/灯.lua: the name of a script has ASCII letters only")]
    [InlineData("files/config.lua", "Config = {\n  a = = 1 }", "files/config.lua:2: unexpected symbol near '='")]
    [InlineData("files/list.json", "[\n1,\nx]", "files/list.json:3: 'x' is an invalid start of a value.")]
    public void An_error_is_reported_with_its_file_and_line(string file, string text, string message)
    {
        using var folder = new PackingFolder(("old.json", "{ \"/a\":\nx }"), (file, text));
        Assert.Equal(message, Assert.Throws<SourceError>(() => folder.Pack()).Message);
    }
}
