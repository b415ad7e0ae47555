/*
 * Taps through the drawer, the settings and the screens for a new child in three window shapes,
 * and saves a picture of each stop. The taps form one long path: each needs the screen that the
 * tap before it opened, so a step can't be moved or left out alone. In between, the test checks
 * the chosen face, the number of children and the language.
 */
using Pawnhollow.Localisation;
using Pawnhollow.Shell;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>Children and grown-ups change what is theirs, by taps.</summary>
public sealed class SettingsTests
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void InEveryWindowAllOfItIsFound(int width, int height)
    {
        using var computer = new FamilyComputer(shape: new SKSizeI(width, height));
        computer.BeginToPlay();
        computer.Restart();
        computer.WaitForScene("Title");
        computer.Game.Wait(2);
        Save("title");
        computer.Tap("who plays");
        Save("7-drawer");
        computer.Tap("choose face");
        Save("7-drawer-face");
        computer.Tap("pizza");
        Assert.Equal("pizza", computer.Children.Single().Family.EmoteId);
        computer.Tap("settings");
        computer.PassGate();
        computer.WaitFor("my-kids");
        Save("13-settings-account");
        computer.Tap("my-kids");
        computer.Tap("new child");
        computer.Game.Game.Input.Type("Liv");
        Save("4-new-name");
        computer.Tap("next");
        Save("5-new-age");
        computer.Tap("plus");
        computer.Tap("next");
        Save("6-new-face");
        computer.Tap("moose");
        // Adding the child takes some time. Last() on the next line would find the first child if
        // it were read too early.
        computer.Await(() => computer.Children.Count == 2, "Liv");
        var liv = computer.Children.Last();
        Save("14-settings-children");
        computer.Tap($"child {liv.Id}");
        Save("15-settings-child");
        computer.Tap("name-and-age");
        Save("12-details");
        computer.Tap("cancel");
        computer.Tap("language");
        computer.Tap("fi");
        Save("16-settings-language");
        Assert.Equal("fi", computer.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName);
        computer.Tap("device");
        // The device's own language is English here, so going from "fi" back to "en" shows that
        // the choice was undone.
        Assert.Equal("en", computer.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName);
        computer.Tap("back");
        computer.WaitForScene("Title");
        computer.Restart();
        // With one child the restart led to the title. With two it stops here.
        computer.WaitForScene("IslandsOverview");
        Save("3-who-plays");
        computer.Game.ExpectNoFailures();

        // Only the width is in the name, as in "settings-title-1280", so the window shapes need
        // different widths to keep their pictures apart.
        void Save(string name)
        {
            computer.Game.Wait(1.5);
            computer.Game.Save($"settings-{name}-{width}");
        }
    }
}
