using System.Numerics;
using Pawnhollow.Family;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Children and parents who touch everything, in any order and twice. Somebody can always play, and only grown-ups change anything.</summary>
public sealed class RandomFamilyTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private static readonly Type[] ForParents =
        [typeof(SettingsPageController), typeof(NewProfileSheet), typeof(ProfileDetailsDialog), typeof(AllGames)];

    private static readonly Key[] Keys = [Key.Escape, Key.Escape, Key.Enter, Key.Space, Key.Tab, Key.Left, Key.Right, Key.Backspace];

    /// <summary>Behind them lies what is tried here, so that no run misses it.</summary>
    private static readonly string[] Doors =
        ["settings", "who plays", "my-kids", "new child", "next", "robot", "delete-child", "delete-profile", "reset-game", "reset-progress", "name-and-age", "parents", "language", "account", "all-games"];

    private readonly int taps = LongTests.IsWanted ? 20_000 : 1_200;

    /// <param name="isGrownUp">Whether he gets through the gates.</param>
    /// <param name="hasAccount">Whether a parent is signed in. Then a child gets neither to the account nor to the browser.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    [InlineData(false, true)]
    public void WhateverIsTouchedSomebodyCanPlay(bool isGrownUp, bool hasAccount = false)
    {
        using var device = new FamilyTestDevice(hasAccount ? fixture.Services : null);
        if (hasAccount)
        {
            device.LogIn("Eva Lind");
            device.LetPlay("child-emil");
        }
        else device.PlayADay();
        var (account, page) = (device.Login.CurrentUserId, device.BrowserDriver.Address);
        var (random, seen, names) = (new Random(LongTests.FirstSeed), new HashSet<string>(), device.Children.Select(child => child.Nickname).ToArray());
        for (var i = 0; i < taps; i++)
        {
            var game = device.Game;
            // Whoever has come into the story comes home again.
            if (i % 100 == 99) game.Load(isGrownUp && i % 200 == 99 ? nameof(FamilySettings) : "Title");
            if (game.Game.Input.Find("forget") is not null) device.PassGate(isGrownUp ? "1985" : "2019");
            else if (i % 3 == 0 && Doors.Concat(device.Children.Select(child => $"child {child.Id}")).OrderBy(_ => random.Next()).Select(game.Game.Input.Find).FirstOrDefault(door => door is not null) is { } door) game.Tap(door);
            else if (random.Next(10) == 0) game.Game.Input.Type("Ä b1");
            else if (random.Next(8) == 0) game.Press(Keys[random.Next(Keys.Length)]);
            else game.TapSomewhere(random);
            game.Step(random.Next(1, 40));
            var open = device.Services.Get<Screens>().Open;
            foreach (var sheet in open) seen.Add(sheet.GetType().Name);
            if (!isGrownUp) Assert.DoesNotContain(open, sheet => ForParents.Contains(sheet.GetType()));
        }
        // Otherwise it was never tried.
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
