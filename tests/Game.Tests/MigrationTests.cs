/*
 * Checks that profiles stored as old preference entries become profile files when a game with the
 * full content starts. Keep writes the old entries through DataPersistence in a game without
 * content, and Start opens a game on the same folder and describes each profile in one line. The
 * folder is the state that the games of a test share, so each game is disposed before the next one
 * opens it. Several tests start twice, because a migration must neither repeat itself nor lose
 * anything.
 */
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// Migration of profiles from the first releases, which kept everything in the preferences. Their saves must stay loadable for ever.
/// </summary>
public sealed class MigrationTests : IDisposable
{
    /// <summary>
    /// The creation ticks are part of the old keys and become the profile's id. Names cannot serve
    /// for that, as two children are called Mia.
    /// </summary>
    private const string Mia = "637134336000000001";
    private const string Oskar = "637134336000000002";
    private const string OtherMia = "637134336000000003";
    private const string Unnamed = "637134336000000004";

    /// <summary>
    /// "current":1 points to the second profile, Oskar, who therefore becomes "auto". His name
    /// looks like a path and must survive as a plain nickname. The second Mia has no save slot and
    /// the largest uint as current slot, and DefaultProfile ends up with an empty nickname. Braces
    /// count as placeholders just in threes, so the JSON needs no escaping.
    /// </summary>
    private const string List = $$$"""
        {"profiles":[
        {"name":"Mia","saveSlots":[{"id":0,"ticksAtCreation":{{{Mia}}}}],"current":0,"ticksAtCreation":{{{Mia}}},"nextIdToUse":1,"maxSaveSlot":1,"assistMode":false,"language":"fr-FR","userData":null},
        {"name":"../Oskar","saveSlots":[{"id":0,"ticksAtCreation":{{{Oskar}}}}],"current":0,"ticksAtCreation":{{{Oskar}}},"nextIdToUse":1,"maxSaveSlot":1,"assistMode":true,"language":null,"userData":{"$type":"Old.ChessProfileUserData, Assembly-CSharp","assistModeActivated":true}},
        {"name":"Mia","saveSlots":[],"current":4294967295,"ticksAtCreation":{{{OtherMia}}},"nextIdToUse":0,"maxSaveSlot":1,"assistMode":false,"language":null,"userData":null},
        {"name":"DefaultProfile","saveSlots":[],"current":0,"ticksAtCreation":{{{Unnamed}}},"nextIdToUse":1,"maxSaveSlot":1,"assistMode":false,"language":null,"userData":null}
        ],"current":1,"maxProfile":4}
        """;

    /// <summary>
    /// The entities alternate between a key and a JSON text. The inventory gives 14 coins, 5 crowns
    /// and 2 + 3 = 5 cards, the numbers expected in the tests below.
    /// </summary>
    private const string Save = """
        {"saveEntities":["board-7","{\"open\":true}","515624f6-8013-4c31-809a-823c42240d65","{\"items\":[{\"item\":\"Consumable_Coin\",\"amount\":14},{\"item\":\"Card_Rook\",\"amount\":2},{\"item\":\"Card_King\",\"amount\":3},{\"item\":\"Consumable_Crown\",\"amount\":5},{\"item\":\"Outfit_Pirate\",\"amount\":1}]}"]}
        """;

    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>The profile that was played last becomes the default profile "auto". No profile gets the data of another one.</summary>
    [Fact]
    public void Legacy_profiles_are_migrated_once()
    {
        // Each of the four listed profiles gets at least one entry. The number 14 occurs once in
        // Save, so the Replace changes nothing but the coins of the unnamed profile.
        Keep(
            ("ProfileManagement", List), ("Account", """{"uuid":"7","newsletter":true,"email":"anna@example.com"}"""),
            ($"Profile.{Mia}.0.GameSave", Save), ($"Profile.{Mia}.0.outfit", """{"outfitName":"Outfit_Pirate"}"""),
            ($"Profile.{Mia}.0.firstLaunch", """{"firstLaunch":false}"""),
            // This profile never chose an outfit and has no save yet.
            ($"Profile.{Oskar}.0.firstLaunch", """{"firstLaunch":false}"""),
            ($"Profile.{OtherMia}.0.GameSave", """{"saveEntities":[]}"""),
            ($"Profile.{Unnamed}.0.GameSave", Save.Replace("14", "3")),
            // Left over from a deleted profile.
            ("Profile.5.0.outfit", "{}"));
        // The second start must give the same lines, so nothing is added twice and no profile
        // appears again.
        for (var start = 0; start < 2; start++)
        {
            // A profile without saved items has 0 coins and 1 crown. Where there is no nickname or
            // no language, the text between the spaces is empty.
            Assert.Equal(
            [
                $"{Mia} Mia fr-FR: 14 coins, 5 crowns, 5 cards, wears Outfit_Pirate",
                "auto ../Oskar : 0 coins, 1 crowns, 0 cards, wears *",
                $"{OtherMia} Mia : 0 coins, 1 crowns, 0 cards, wears ",
                $"{Unnamed}  : 3 coins, 5 crowns, 5 cards, wears ",
            ], Start());
        }
        // The ids of all listed profiles begin with 6, so their entries must be gone, while those
        // of the unlisted profile 5 stay. The account entry has lost its old key, but its content
        // is still kept in the preferences.
        var left = File.ReadAllText(Path.Combine(folder, "preferences.json"));
        Assert.Contains("ZUVO_CHESSProfile.5.0.outfit", left);
        Assert.DoesNotContain("ZUVO_CHESSProfile.6", left);
        Assert.DoesNotContain("ZUVO_CHESSAccount", left);
        Assert.Contains("anna@example.com", left);
    }

    /// <summary>Uses data written by the old code itself, not a format that the test has made up.</summary>
    [Fact]
    public void LegacyProfileManager_data_is_migrated()
    {
        long ticks;
        using (var game = new TestGame(folder))
        {
            var old = new LegacyProfileManager(new DataPersistence(game.Game.Preferences, "ZUVO_CHESS"), game.TestTimeProvider, game.Game.Log);
            old.LoadProfiles(4);
            old.CreateProfile("Mia", 2);
            var mia = old.CurrentProfile!;
            // The ticks come from the clock of the test game, so they have to be remembered to
            // know the id that Mia gets.
            ticks = mia.TicksAtCreation;
            mia.Language = "fr-FR";
            mia.SetUserData(new ChessProfileUserData { AssistModeActivated = true });
            mia.Store("GameSave", Save);
            mia.Store("outfit", """{"outfitName":"Outfit_Pirate"}""");
            // Creating a profile makes it the current one. Oskar comes last and so becomes "auto",
            // and the following Store goes to him.
            old.CreateProfile("Oskar", 1);
            old.CurrentProfile!.Store("firstLaunch", """{"firstLaunch":false}""");
        }
        Assert.Equal([$"{ticks} Mia fr-FR: 14 coins, 5 crowns, 5 cards, wears Outfit_Pirate", "auto Oskar : 0 coins, 1 crowns, 0 cards, wears *"], Start());
        // Here no entry belongs to an unlisted profile, so nothing with the old prefix may remain.
        Assert.DoesNotContain("ZUVO_CHESS", File.ReadAllText(Path.Combine(folder, "preferences.json")));
    }

    /// <summary>Migrates what is readable of a damaged save. The original is kept for recovery until the profile is deleted.</summary>
    [Theory]
    [InlineData("ProfileManagement", 0.7)]
    [InlineData($"Profile.{Mia}.0.GameSave", 0.15)]
    [InlineData($"Profile.{Mia}.0.outfit", 0.5)]
    public void Damaged_legacy_entry_does_not_affect_other_profiles(string torn, double share)
    {
        (string Key, string Text)[] all =
        [
            ("ProfileManagement", List), ($"Profile.{Mia}.0.outfit", """{"outfitName":"Outfit_Pirate"}"""),
            ($"Profile.{Mia}.0.GameSave", Save), ($"Profile.{Oskar}.0.GameSave", Save),
        ];
        // Cuts one entry and leaves the others whole. Half of the 30 characters of the outfit
        // entry end right after the quote that opens the name, and 15 percent of the save end
        // before the inventory.
        Keep([.. all.Select(one => one.Key == torn ? (one.Key, one.Text[..(int)(one.Text.Length * share)]) : one)]);
        var children = Start();
        // The list names four profiles, but just Mia and Oskar have entries of their own. The
        // other two are not created.
        Assert.Equal(2, children.Length);
        // With a torn list the names may be lost, so some profile with 14 coins is enough. In the
        // other cases Oskar must have kept his.
        Assert.Contains(children, child => child.Contains("14 coins") && (torn == "ProfileManagement" || child.Contains("Oskar")));
        Assert.Equal(children, Start());
        Assert.DoesNotContain("ZUVO_CHESSProfile", File.ReadAllText(Path.Combine(folder, "preferences.json")));
        // Just the torn save leaves an unreadable copy beside the profile. A torn list or outfit
        // leaves none for Mia.
        Assert.Equal(torn.EndsWith("GameSave"), Directory.GetFiles(Path.Combine(folder, "data"), $"profile_{Mia}*.unreadable-1").Length == 1);
        using (var game = new TestGame(folder, AllContent.Install))
        {
            var here = game.Game.Services.Get<IProfileManager>();
            // The files are deleted first, while the manager can still find Mia by her id.
            game.Game.Services.Get<ProfileFiles>().Delete(here.Get(Mia)!);
            here.Remove(here.Get(Mia)!);
        }
        Assert.Single(Start());
        // The pattern also covers the unreadable copy, which has to go together with the profile.
        Assert.Empty(Directory.GetFiles(Path.Combine(folder, "data"), $"profile_{Mia}*"));
    }

    /// <summary>Progress made since the update is worth more than the old save.</summary>
    [Fact]
    public void Migration_does_not_replace_existing_profile()
    {
        Directory.CreateDirectory(Path.Combine(folder, "data"));
        var file = Path.Combine(folder, "data", "profile_auto.json");
        // Takes the place "auto" that the current old profile, Oskar, would otherwise get.
        File.WriteAllText(file, """{"dataKeys":["Status"],"dataValues":[{"$type":"ProfileStatus","coins":99}]}""");
        Keep(("ProfileManagement", List), ($"Profile.{Oskar}.0.GameSave", Save));
        // The existing profile keeps its 99 coins. Oskar is migrated under his own ticks instead
        // and is still the current one.
        Assert.Equal(["auto  : 99 coins, 1 crowns, 0 cards, wears ", $"{Oskar} ../Oskar : 14 coins, 5 crowns, 5 cards, wears *"], Start());
    }

    /// <summary>
    /// A migration that failed, for example on a full disk, is repeated at the next start, even if the profile was changed meanwhile.
    /// </summary>
    [Fact]
    public void Failed_migration_is_repeated_at_next_start()
    {
        Keep(("ProfileManagement", List), ($"Profile.{Mia}.0.GameSave", Save));
        // A directory with the name of Mia's profile file makes writing that file fail.
        var blocked = Directory.CreateDirectory(Path.Combine(folder, "data", $"profile_{Mia}.json"));
        using (var game = new TestGame(folder, AllContent.Install))
        {
            var (children, files) = (game.Game.Services.Get<IProfileManager>(), game.Game.Services.Get<ProfileFiles>());
            blocked.Delete();
            // With the obstacle gone, this change creates a file for Mia before her old save was
            // migrated. The next start must therefore not take an existing file as proof that the
            // migration is done.
            foreach (var child in children) files.Use(child, file => file.Avatar = "panda");
        }
        Assert.Contains(Start(), child => child.Contains("Mia") && child.Contains("14 coins"));
    }

    /// <summary>
    /// Writes the entries under the old prefix. The game is disposed on return, before Start or a
    /// test opens the folder again.
    /// </summary>
    private void Keep(params (string Key, string Text)[] all)
    {
        using var game = new TestGame(folder);
        var old = new DataPersistence(game.Game.Preferences, "ZUVO_CHESS");
        foreach (var (key, text) in all) old.SetString(key, text);
    }

    private string[] Start()
    {
        using var game = new TestGame(folder, AllContent.Install);
        var children = game.Game.Services.Get<IProfileManager>();
        var files = game.Game.Services.Get<ProfileFiles>();
        // The spread reads all profiles into an array here, before the game is disposed. The star
        // marks the current profile.
        return [.. children.Select(child =>
        {
            var status = files.Use(child, file => file.Progress.Status);
            return $"{child.Id} {child.Nickname} {child.Details.Language}: {status.Coins} coins, {status.Crowns} crowns, {status.Cards} cards, "
                + $"wears {status.CurrentOutfit}{(child.Equals(children.Current) ? "*" : "")}";
        })];
    }
}
