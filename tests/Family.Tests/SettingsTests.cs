using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;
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
        computer.PlayADay();
        computer.Game.Wait(2);
        Save("title");
        computer.Tap("who plays");
        Save("7-drawer");
        computer.Tap("choose face");
        Save("7-drawer-face");
        // The cross leads back to the children, and only from there to the title.
        computer.Tap("close");
        computer.Tap("choose face");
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
        computer.Await(() => computer.Children.Count == 2, "Liv");
        var liv = computer.Children.Last();
        Save("14-settings-children");
        computer.Tap($"child {liv.Id}");
        Save("15-settings-child");
        computer.Tap("name-and-age");
        Save("12-details");
        computer.Tap("cancel");
        computer.Tap("choose face");
        Save("15-settings-face");
        computer.Tap("panda");
        Assert.Equal("panda", liv.Family.EmoteId);
        computer.Tap("language");
        computer.Tap("fi");
        Save("16-settings-language");
        Assert.Equal("fi", computer.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName);
        computer.Tap("device");
        Assert.Equal("en", computer.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName);
        computer.Tap("back");
        computer.WaitForScene("Title");
        computer.Restart();
        computer.WaitForScene("IslandsOverview");
        Save("3-who-plays");
        computer.Game.ExpectNoFailures();

        void Save(string name)
        {
            computer.Game.Wait(1.5);
            computer.Game.Save($"settings-{name}-{width}");
        }
    }

    [Theory]
    [InlineData(6, 1280, 720)]
    [InlineData(10, 1280, 720)]
    [InlineData(10, 960, 720)]
    [InlineData(10, 720, 1280)]
    public void HoweverManyChildrenThereAreTheOneWhoPlayedLastIsSeenAtOnce(int count, int width, int height)
    {
        using var computer = new FamilyComputer(shape: new SKSizeI(width, height));
        computer.BeginToPlay();
        computer.Game.Do(() =>
        {
            for (var i = 2; i <= count; i++)
                computer.Children.Add(new Profile($"{i}", $"Child {i}", new ProfileMetadata { EmoteId = Faces.Names[i] }));
            computer.Children.Current = computer.Children.Last();
        });
        computer.Restart();
        computer.WaitForScene("IslandsOverview");
        computer.Game.Load("WhoPlays");
        computer.Game.Wait(2);
        computer.Game.Save($"family-3-many-{count}-{width}");
        computer.Tap("back");
        computer.WaitForScene("Title");
        computer.Tap("who plays");
        computer.Game.Wait(1);
        computer.Game.Save($"family-7-many-{count}-{width}");
        computer.Tap("settings");
        computer.PassGate();
        computer.Tap("my-kids");
        computer.Game.Wait(1);
        computer.Game.Save($"family-14-many-{count}-{width}");
        computer.Tap("back");
        computer.WaitForScene("Title");
        computer.Game.Load("WhoPlays");
        computer.Tap($"child {count}");
        computer.WaitForScene("OpeningFilm");
    }

    [Fact]
    public void NobodyIsLeftOnThePageOfAChildThatWasDeletedElsewhere()
    {
        using var computer = new FamilyComputer();
        computer.PlayADay();
        computer.Game.Do(() => computer.Children.Add(new Profile("liv", "Liv")));
        computer.OpenSettings();
        computer.Tap("my-kids");
        computer.Tap("child liv");
        computer.Tap("choose face");
        computer.WaitFor("panda");
        computer.Game.Do(() => computer.Children.Remove(computer.Children.Get("liv")!));
        computer.WaitFor("new child");
    }

    /// <summary>An empty lawn would lead nowhere.</summary>
    [Fact]
    public void TheSettingsAreThereAgainWhenTheWayBackIsBarred()
    {
        using var computer = new FamilyComputer();
        computer.PlayADay();
        computer.OpenSettings();
        computer.WaitFor("my-kids");
        var gate = new Gate();
        computer.Game.Do(() => computer.Services.Bind(gate).As<Scenes.ISceneGate>());
        computer.Tap("back");
        computer.Await(() => gate.IsOpen, "the gate");
        computer.Tap("my-kids");
        computer.Tap("back");
        computer.WaitForScene("Title");
    }

    [Fact]
    public void WhoeverWantsToTellNothingOfAChildPlaysAllTheSame()
    {
        using var computer = new FamilyComputer();
        computer.WaitForBloom();
        computer.Game.Do(() => _ = computer.Services.Get<ChildQuestions>().Add("test", mayBeSkipped: true));
        computer.WaitFor("skip");
        computer.Game.Wait(1);
        computer.Game.Save("family-4-skip");
        computer.Tap("skip");
        computer.Await(() => computer.Children.Current is { Nickname: "Little Star" }, "Little Star");
    }

    [Fact]
    public void ATesterBeginsAsOnANewComputer()
    {
        using var computer = new FamilyComputer { Arguments = ["--tester"] };
        computer.Restart();
        computer.Tap("account-found-next");
        computer.BeginToPlay();
        var child = computer.Children.Single().Id;
        computer.Game.Do(() => computer.Services.Get<IProfileLanguage>().CultureName = "fi");
        computer.Tap("testers");
        computer.Tap("Family");
        computer.Tap("clear local data");
        computer.Tap("delete-profile");
        computer.WaitForScene("FamilyIntro");
        computer.WaitForBloom();
        Assert.Empty(computer.Children);
        Assert.Equal("en", computer.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName);
        Assert.True(computer.Game.Game.Data.Flush());
        Assert.DoesNotContain(computer.Game.Game.Data.Names("data"), name => name.Contains(child));
        computer.BeginToPlay();
    }

    /// <summary>Whoever comes back to the window may be somebody else. One child alone never is.</summary>
    [Fact]
    public void OnlySeveralChildrenAreAskedWhoPlaysWhenTheGameComesBackToTheFront()
    {
        using var computer = new FamilyComputer();
        computer.PlayADay();
        var star = computer.Children.Single();
        computer.Game.Load("BeachChapter");
        PutAwayAndBack();
        Assert.Empty(computer.Services.Get<Screens>().Open);

        computer.Game.Do(() => computer.Children.Add(new Profile("liv", "Liv", new ProfileMetadata { EmoteId = "moose" })));
        var board = computer.Game.Game.Scenes.Active;
        PutAwayAndBack();
        computer.Game.Save("family-quick-menu");
        computer.Tap("back");
        Assert.Empty(computer.Services.Get<Screens>().Open);
        PutAwayAndBack();
        computer.Tap($"child {star.Id}");
        computer.Await(() => computer.Services.Get<Screens>().Open.Count == 0, "play");
        Assert.Same(board, computer.Game.Game.Scenes.Active);
        PutAwayAndBack();
        computer.Tap("child liv");
        computer.WaitForScene("OpeningFilm");
        Assert.Equal("liv", computer.Game.Game.Scenes.Find(nameof(ProfileContext))!.Services.Get<IProfile>().Id);
        PutAwayAndBack();
        Assert.Empty(computer.Services.Get<Screens>().Open);

        void PutAwayAndBack()
        {
            computer.Game.Do(() => computer.Game.Game.SetPaused(true));
            computer.Game.Wait(1);
            computer.Game.Do(() => computer.Game.Game.SetPaused(false));
            computer.Game.Wait(2);
        }
    }
}
