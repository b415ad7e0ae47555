using Pawnhollow.Family;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>
/// Random taps by children and parents, in any order and twice. Playing must stay possible, and only adults may change anything.
/// </summary>
public sealed class RandomTapTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private static readonly Type[] ForParents =
        [typeof(SettingsPageController), typeof(NewProfileSheet), typeof(ProfileDetailsDialog), typeof(AllGames)];

    private static readonly Key[] Keys = [Key.Escape, Key.Escape, Key.Enter, Key.Space, Key.Tab, Key.Left, Key.Right, Key.Backspace];

    /// <summary>Controls that lead to the tested screens. They are preferred, so that every run gets there.</summary>
    private static readonly string[] Doors =
        ["settings", "who plays", "my-kids", "new child", "next", "robot", "ProfileDeletion.Delete", "delete-profile", "reset-game", "reset-progress",
            "ProfileSettings.NameAndAge", "parents", "language", "account", "all-games"];

    private readonly int taps = LongTests.IsWanted ? 20_000 : 1_200;

    /// <param name="isGrownUp">Whether the user passes the parental gates.</param>
    /// <param name="hasAccount">Whether a parent is logged in. Then a child can reach neither the account nor the browser.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    [InlineData(false, true)]
    public void Random_taps_never_bypass_parental_gate_or_block_play(bool isGrownUp, bool hasAccount = false)
    {
        using var device = new FamilyTestDevice(hasAccount ? fixture.Services : null);
        if (hasAccount)
        {
            device.LogIn("Eva Lind");
            device.SelectProfile("child-emil");
        }
        else device.PlayFirstSession();
        var (account, page) = (device.Login.CurrentUserId, device.BrowserDriver.Address);
        var (random, seen, names) = (new Random(LongTests.FirstSeed), new HashSet<string>(), device.Children.Select(child => child.Nickname).ToArray());
        for (var i = 0; i < taps; i++)
        {
            var game = device.Game;
            // Return from the story regularly.
            if (i % 100 == 99) game.Load(isGrownUp && i % 200 == 99 ? nameof(FamilySettings) : "Title");
            if (game.Game.Input.Find("forget") is not null) device.PassGate(isGrownUp ? "1985" : "2019");
            else if (i % 3 == 0 && Doors.Concat(device.Children.Select(child => $"child {child.Id}")).OrderBy(_ =>
                random.Next()).Select(game.Game.Input.Find).FirstOrDefault(door => door is not null) is { } door) game.Tap(door);
            else if (random.Next(10) == 0) game.Game.Input.Type("Ä b1");
            else if (random.Next(8) == 0) game.Press(Keys[random.Next(Keys.Length)]);
            else game.TapSomewhere(random);
            game.Step(random.Next(1, 40));
            var open = device.Services.Get<Screens>().Open;
            foreach (var sheet in open) seen.Add(sheet.GetType().Name);
            if (!isGrownUp) Assert.DoesNotContain(open, sheet => ForParents.Contains(sheet.GetType()));
        }
        // Otherwise the run has tested nothing.
        if (isGrownUp) Assert.Contains(nameof(SettingsPageController), seen);
        else Assert.Equal((account, page, string.Join(",", names)),
            (device.Login.CurrentUserId, device.BrowserDriver.Address, string.Join(",", device.Children.Select(child => child.Nickname))));
        device.Game.ExpectNoFailures();
        device.Restart();
        device.WaitForScene("Title", "IslandsOverview");
        Assert.NotEmpty(device.Children);
        Assert.Distinct(device.Children.Select(child => child.Nickname));
    }
}
