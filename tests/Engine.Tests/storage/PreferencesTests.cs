/*
 * Checks that preferences survive from one run to the next and that the file on disk stays whole.
 * A run is imitated by Restart, which builds a second engine over the same folders; disposing of
 * that engine stands for the exit. Tests then read the values through Preferences or look at the
 * JSON file directly.
 */
using EbonEngine;

namespace Engine.Tests;

public sealed class PreferencesTests : IDisposable
{
    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();
    /// <summary>
    /// This property hides the File class of System.IO, hence the full names below.
    /// </summary>
    string File => Path.Combine(Application.Folders.Writable, "preferences.json");

    /// <summary>Simulates the next run of the program, with the same files.</summary>
    static EbonEngine.Engine Restart()
    {
        // The folders are remembered and put back after the new engine is made, so that it uses
        // the same file.
        var folders = Application.Folders;
        var next = new EbonEngine.Engine(new HiddenWindow(8, 8), new RecordingDevice(), () => 0);
        Application.Folders = folders;
        return next;
    }

    [Fact]
    public void Values_of_each_type_persist_to_the_next_run()
    {
        Preferences.SetText("Language", "中文 \"quoted\"\n");
        Preferences.SetInt("count", int.MinValue);
        Preferences.SetFloat("volume", 0.1f);
        Preferences.SetText("gone", "");
        Preferences.Delete("gone");
        Preferences.Save();
        using var next = Restart();
        Assert.Equal(("中文 \"quoted\"\n", int.MinValue, 0.1f),
            (Preferences.GetText("Language"), Preferences.GetInt("count"), Preferences.GetFloat("volume")));
        // A deleted key gives the fallback, and so does a text that is asked for as an integer.
        Assert.Equal((false, "x", 7), (Preferences.Has("gone"), Preferences.GetText("gone", "x"), Preferences.GetInt("Language", 7)));
    }

    [Fact]
    public void A_change_reaches_the_disk_without_being_saved()
    {
        // Many changes in quick succession must end with the last one on disk. The single change
        // after that shows that writing starts again once it has caught up.
        for (int i = 0; i <= 500; i++) Preferences.SetInt("last", i);
        Assert.True(IsSaved(500));
        Preferences.SetInt("last", 7);
        Assert.True(IsSaved(7));

        bool IsSaved(int last) =>
            SpinWait.SpinUntil(() => System.IO.File.Exists(File) && System.IO.File.ReadAllText(File).Contains($"\"{last}\""), 60_000);
    }

    [Fact]
    public void A_value_that_is_set_just_before_the_exit_is_saved()
    {
        // Nothing calls Save here; disposing of the engine has to write the value.
        using (Restart()) Preferences.SetInt("last", 7);
        Assert.Contains("\"7\"", System.IO.File.ReadAllText(File));
    }

    [Fact]
    public void A_save_never_changes_the_old_file_and_a_damaged_one_is_renamed()
    {
        Preferences.SetInt("a", 1);
        Preferences.Save();
        // The reader is opened before the save but reads after it. It still finds 1, so the save
        // put a new file in place instead of writing into the old one.
        using (var old = new StreamReader(System.IO.File.OpenRead(File)))
        {
            Preferences.SetInt("a", 2);
            Preferences.Save();
            Assert.Contains("\"1\"", old.ReadToEnd());
        }
        using (Restart()) Assert.Equal(2, Preferences.GetInt("a"));

        // JSON that is cut off counts as damaged: its values are gone, but its text is kept under
        // a new name and not overwritten by the next save.
        System.IO.File.WriteAllText(File, "{ \"a\": ");
        using var next = Restart();
        Assert.False(Preferences.Has("a"));
        Preferences.SetInt("a", 3);
        Preferences.Save();
        Assert.Equal("{ \"a\": ", System.IO.File.ReadAllText(File + ".damaged"));
    }

    [Fact]
    public void Preferences_that_can_be_neither_read_nor_kept_start_anew()
    {
        // A folder in the file's place cannot be read as a file, and the fallback must still be
        // returned without an exception.
        Directory.CreateDirectory(File);
        Assert.Equal(7, Preferences.GetInt("a", 7));
    }
}
