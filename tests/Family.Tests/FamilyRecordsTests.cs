using Pawnhollow.Backend;
using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Data about accounts and children that the publisher's games share, with the real services.</summary>
public sealed class FamilyRecordsTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void FamilyRecords_share_learning_path_and_account_data()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        var records = device.Services.Get<IFamilyRecords>();
        Assert.Equal("eva@home.test", device.Game.RunToEnd(() => records.GetEmail()));
        Assert.Contains("lastUpdated", device.Game.RunToEnd(() => records.UploadAppReport("child-emil", """{"crowns":3}""")));
        var played = new LearningPathPayload { LastPlayTime = 1_798_000_000_000, LastPlayDuration = 95_000 };
        device.Game.RunToEnd(() => records.PostLearningPath("child-emil", "chess", played));
        Assert.Equal(played, device.Game.RunToEnd(() => records.GetLearningPath("child-emil", "chess")));
        device.Game.RunToEnd(() => records.PostLearningPath("somebody-else", "chess", played));
        Assert.Throws<BackendException>(() => device.Game.RunToEnd(() => records.GetLearningPath("../../parent-jon", "chess")));

        var accounts = device.Services.Get<IFamilyService>();
        Assert.False(device.Game.RunToEnd(() => accounts.UsernameAvailable("eva.lind")));
        Assert.True(device.Game.RunToEnd(() => accounts.UsernameAvailable("Zoë")));
        Assert.Throws<ArgumentException>(() => device.Game.RunToEnd(() => accounts.UsernameAvailable("  ")));
    }

    [Fact]
    public void MigrateStubUser_moves_child_to_account_of_parent()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.BeginToPlay();
        device.WaitUntil(() => device.Children.Single().IsConfirmed, "the child in the anonymous account");
        var (anonymous, token) = (device.Login.CurrentUserId, device.Login.AuthorizationToken!.AccessToken);
        device.Game.RunToEnd(() => device.Services.Get<IFamilyService>().MigrateStubUser(anonymous, token, "parent-eva"));
        Assert.Empty(fixture.ChildrenOf(anonymous));
        Assert.Contains("Little Star", fixture.ChildrenOf("parent-eva"));
        fixture.Services.TestUserStore.Reset();
    }

    /// <summary>The address was changed on a web page while the game was running.</summary>
    [Fact]
    public void AccountName_updates_after_email_change_on_website()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        Rename("Evelina Lind");
        try
        {
            device.SelectProfile(device.Children.First().Id);
            device.Tap("parents");
            device.PassGate();
            device.WaitForScene("WhoPlays");
            device.WaitUntil(() => device.Game.Game.Scenes.All<Button>().Any(button => button.Text == "Log out evelina@home.test"), "the new address");
            Assert.Equal("evelina@home.test", device.Login.AccountName);
        }
        finally
        {
            Rename("Eva Lind");
        }

        void Rename(string name) => fixture.Services.TestUserStore.Change(all => all.People.Single(person => person.Id == "parent-eva").Name = name);
    }

    [Fact]
    public void StreamSubtitles_loads_subtitles_in_requested_language()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        var (subtitles, film) = (device.Services.Get<StreamSubtitles>(), $"{fixture.Services.Address}/films/parents");
        Assert.Contains("Les échecs commencent", device.Game.RunToEnd(() => subtitles.LoadSubtitles(film, "fr")));
        var failure = Assert.Throws<Core.UnreadableAnswerException>(() => device.Game.RunToEnd(() => subtitles.LoadSubtitles(film, "it")));
        Assert.Equal("no subtitle for language:it", failure.Message);
    }

    /// <summary>A single server error must not force a parent to log in on the web page.</summary>
    [Fact]
    public void Token_exchange_is_retried_after_server_error()
    {
        using var one = new FamilyTestDevice(fixture.Services);
        one.LogIn("Eva Lind");
        using var other = new FamilyTestDevice(fixture.Services, one.Accounts);
        other.WaitFor("AccountFound.Use");
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (FaultMode.TooManyRequests, "/token");
        other.Tap("AccountFound.Use");
        other.WaitUntil(() => other.Game.Lines.Any(line => line.Message.Contains("Remaining attempts: 1")), "a second try");
        fixture.ResetFaults();
        other.WaitForScene("IslandsOverview");
        Assert.Equal("parent-eva", other.Login.CurrentUserId);
    }
}
