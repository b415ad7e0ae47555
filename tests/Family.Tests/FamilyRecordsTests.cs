using Pawnhollow.Backend;
using Pawnhollow.Family;
using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>What the games of the family tell each other of accounts and children, by the real services.</summary>
public sealed class FamilyRecordsTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    public void Dispose() => fixture.Mend();

    [Fact]
    public void AGameTellsTheOthersHowAChildPlays()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        var records = computer.Services.Get<IFamilyRecords>();
        Assert.Equal("eva@home.test", computer.Game.Play(() => records.GetEmail()));
        Assert.Contains("lastUpdated", computer.Game.Play(() => records.UploadAppReport("child-emil", """{"crowns":3}""")));
        var played = new LearningPathPayload { LastPlayTime = 1_798_000_000_000, LastPlayDuration = 95_000 };
        computer.Game.Play(() => records.PostLearningPath("child-emil", "chess", played));
        Assert.Equal(played, computer.Game.Play(() => records.GetLearningPath("child-emil", "chess")));
        computer.Game.Play(() => records.PostLearningPath("somebody-else", "chess", played));
        Assert.Throws<BackendException>(() => computer.Game.Play(() => records.GetLearningPath("../../parent-jon", "chess")));

        var accounts = computer.Services.Get<IFamilyService>();
        Assert.False(computer.Game.Play(() => accounts.UsernameAvailable("eva.lind")));
        Assert.True(computer.Game.Play(() => accounts.UsernameAvailable("Zoë")));
        Assert.Throws<ArgumentException>(() => computer.Game.Play(() => accounts.UsernameAvailable("  ")));
    }

    /// <summary>It was changed on a page of the maker while the game ran.</summary>
    [Fact]
    public void AParentReadsTheMailAddressThatTheAccountHasNow()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        Rename("Evelina Lind");
        try
        {
            computer.LetPlay(computer.Children.First().Id);
            computer.Tap("parents");
            computer.PassGate();
            computer.WaitForScene("WhoPlays");
            computer.Await(() => computer.Game.Game.Scenes.All<Button>().Any(button => button.Text == "Log out evelina@home.test"), "the new address");
            Assert.Equal("evelina@home.test", computer.Login.AccountName);
        }
        finally
        {
            Rename("Eva Lind");
        }

        void Rename(string name) => fixture.Services.Town.Change(all => all.People.Single(person => person.Id == "parent-eva").Name = name);
    }

    [Fact]
    public void AStreamedFilmHasSubtitlesInTheLanguageOfTheGame()
    {
        using var computer = new FamilyComputer(fixture.Services);
        var (subtitles, film) = (computer.Services.Get<StreamSubtitles>(), $"{fixture.Services.Addresses.Films}/parents");
        Assert.Contains("Les échecs commencent", computer.Game.Play(() => subtitles.LoadSubtitles(film, "fr")));
        var failure = Assert.Throws<Core.UnreadableAnswerException>(() => computer.Game.Play(() => subtitles.LoadSubtitles(film, "it")));
        Assert.Equal("no subtitle for language:it", failure.Message);
    }

    /// <summary>One bad moment of the server must not cost a parent the way that needs no page.</summary>
    [Fact]
    public void AnExchangeThatFailsIsTriedAgain()
    {
        using var one = new FamilyComputer(fixture.Services);
        one.LogIn("Eva Lind");
        using var other = new FamilyComputer(fixture.Services, one.Accounts);
        other.WaitFor("account-found-use");
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = (Trouble.TooManyRequests, "/token");
        other.Tap("account-found-use");
        other.Await(() => other.Game.Lines.Any(line => line.Message.Contains("Remaining attempts: 1")), "a second try");
        fixture.Mend();
        other.WaitForScene("IslandsOverview");
        Assert.Equal("parent-eva", other.Login.CurrentUserId);
    }
}
