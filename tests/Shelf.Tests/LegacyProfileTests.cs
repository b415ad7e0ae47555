/*
 * Checks that a profile manager creates, switches, reorders, stores and destroys profiles, and
 * that their data survives. The constructor builds one game, one store over its preferences and
 * one manager with four places; xUnit repeats this for each test, so tests share nothing. Tests
 * change that manager and then call Load, which builds another over the same store, so the second
 * shows what really was written. ToString gives the expected order, with brackets around the
 * current entry and X for a free place.
 */
namespace Pawnhollow.Tests;

public sealed class LegacyProfileTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly DataPersistence storage;
    private readonly LegacyProfileManager profiles;

    public LegacyProfileTests()
    {
        storage = new DataPersistence(game.Game.Preferences, "GALLERY");
        // Load reads the storage field, so storage must be assigned first.
        profiles = Load();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void CurrentProfile_creates_default_profile_when_first_read()
    {
        // Loading writes nothing: the store stays without keys until CurrentProfile is read.
        Assert.Equal((0u, 0), (profiles.ProfileCount, storage.GetAllKeys().Count));
        Assert.Equal("DefaultProfile", profiles.CurrentProfile?.Name);
        Assert.Equal("ProfileManager: [DefaultProfile] X X X", Load().ToString());
        // Once the current profile is cleared on purpose, reading it gives null and creates no
        // second default.
        profiles.NullifyCurrentProfile();
        Assert.Null(profiles.CurrentProfile);
        profiles.RenameDefaultProfile("Mia");
        Assert.Equal("ProfileManager: [Mia] X X X", Load().ToString());
    }

    /// <summary>Data is stored under the creation time of the profile and the number of the save slot, which is never reused.</summary>
    [Fact]
    public void Profile_data_is_kept_when_profile_list_changes()
    {
        // The limit of three includes the slot that a new profile starts with, so two more can be
        // added and the third call throws.
        profiles.CreateProfile("Mia", 3);
        var mia = profiles.CurrentProfile!;
        mia.Store("outfit", new ChessProfileUserData { AssistModeActivated = true });
        mia.AddSaveSlot();
        mia.AddSaveSlot();
        Assert.Throws<LegacyProfileException>(mia.AddSaveSlot);
        // Slots 0, 1 and 2 exist. Removing position 1 leaves 0 and 2, so position 1 now means slot
        // 2, and the note is stored under 2.
        mia.RemoveSaveSlotAt(1);
        mia.ChangeSaveSlot(1);
        mia.Store("note", "plain");
        // Oskar takes place 0 and becomes current, which moves Mia to place 1; her object stays
        // usable for the renaming.
        profiles.CreateProfileAt("Oskar", 0, 1);
        mia.Rename("Maya");
        var again = Load();
        Assert.Equal("ProfileManager: [Oskar] Maya X X", again.ToString());
        mia = again[1];
        Assert.Equal($"Profile: Maya 0 [2] X - {mia.CreationDate}", mia.ToString());
        Assert.Equal("plain", storage.GetString($"Profile.{mia.TicksAtCreation}.2.note"));
        Assert.False(mia.HasKey("outfit"));
        mia.ChangeSaveSlot(0);
        Assert.True(mia.Read<ChessProfileUserData>("outfit")?.AssistModeActivated);
        var emptied = new List<(LegacyProfile, uint)>();
        again.SaveSlotReset += emptied.Add;
        again.DestroyProfile("Maya");
        // The event reports positions 0 and 1, not the slot numbers 0 and 2.
        Assert.Equal([(mia, 0), (mia, 1)], emptied);
        // Destroying the profile also removes the data of both slots, so the key of the profile
        // list is the last one left.
        Assert.Equal(["ProfileManagement"], storage.GetAllKeys());
    }

    [Fact]
    public void Profile_list_is_stored_in_legacy_format()
    {
        profiles.CreateProfile("Mia", 1);
        var mia = profiles.CurrentProfile!;
        mia.Language = "fr-FR";
        mia.SetUserData(new ChessProfileUserData { AssistModeActivated = true });
        var ticks = mia.TicksAtCreation;
        // With three dollar signs, triple braces insert a value and single braces are plain JSON.
        // The ticks come from the objects because they differ in each run.
        Assert.Equal($$$"""
            {"profiles":[{"name":"Mia","saveSlots":[{"id":0,"ticksAtCreation":{{{mia.CurrentSlot!.TicksAtCreation}}}}],"current":0,"ticksAtCreation":{{{ticks}}},"nextIdToUse":1,"maxSaveSlot":1,"assistMode":false,"language":"fr-FR","userData":{"$type":"ChessProfileUserData","assistModeActivated":true}}],"current":0,"maxProfile":4}
            """, storage.GetString("ProfileManagement"));
        mia = Load()[0];
        Assert.True(mia.GetUserData<ChessProfileUserData>()?.AssistModeActivated);
        // Asking for another type than the stored one gives null instead of an exception.
        Assert.Null(mia.GetUserData<LegacyProfileSettings>());
    }

    [Fact]
    public void LegacyProfileManager_rejects_empty_and_missing_slots()
    {
        foreach (var name in new[] { "Mia", "Oskar", "Ida" }) profiles.CreateProfile(name, 1);
        var changes = new List<string?>();
        profiles.ProfileChanged += profile => changes.Add(profile?.Name);
        profiles.ChangeProfile("Oskar");
        // Oskar is current already, so this call raises no event. Removing Mia then shifts him
        // from index 1 to 0, also without an event.
        profiles.ChangeProfile(1);
        profiles.DestroyProfile(0);
        Assert.Equal(("Oskar", 0u, uint.MaxValue), (profiles.CurrentProfile?.Name, profiles.CurrentProfileIndex, profiles.FindProfileIndex("Mia")));
        Assert.Equal(["Oskar"], changes);
        // Oskar and Ida fill places 0 and 1, so 2 is empty but valid, while 4 lies beyond the last
        // place, 3.
        Assert.Equal("Trying to ChangeProfile to an empty slot. Index requested: 2", ErrorOf(() => profiles.ChangeProfile(2)));
        Assert.Equal("Trying to access an out of range slots. Index requested: 4", ErrorOf(() => profiles.ChangeProfile(4)));
        Assert.Equal("This profile slot did not exist.", ErrorOf(() => profiles.CreateProfileAt("Noor", 4, 1)));
        // Noor and Ole raise the count from two to four, so Bo finds no place.
        profiles.CreateProfileAt("Noor", 3, 1);
        profiles.CreateProfile("Ole", 1);
        Assert.Equal("All profile slots are already used.", ErrorOf(() => profiles.CreateProfile("Bo", 1)));
        Assert.Contains("Currently handled 3 but 4 were serialized", ErrorOf(() => Load(3)));
        profiles.NullifyCurrentProfile();
        Assert.Null(profiles.CurrentProfile);
        Assert.Equal(4u, profiles.ProfileCount);
    }

    [Fact]
    public void Debug_menu_is_enabled_only_for_profile_of_testers()
    {
        var debugSystem = new DebugSystem(new DebugSystemSettings());
        game.Game.Services.Bind<Screens>();
        game.Game.Services.Bind(profiles);
        game.Game.Services.Bind(debugSystem);
        game.Add(new GameObject("Debug menu", debugSystem, new ProfileSwitcherDebugger()));
        // The third name shows that the menu is switched off again after a tester's profile.
        foreach (var (name, isEnabled) in new[] { ("Mia", false), ("qiXo", true), ("Oskar", false) })
        {
            profiles.CreateProfile(name, 1);
            game.Step();
            Assert.Equal(isEnabled, debugSystem.Enabled);
        }
    }

    private static string ErrorOf(Action action) => Assert.Throws<LegacyProfileException>(action).Message;

    private LegacyProfileManager Load(uint places = 4)
    {
        var manager = new LegacyProfileManager(storage, game.TestTimeProvider, game.Game.Log);
        manager.LoadProfiles(places);
        return manager;
    }
}
