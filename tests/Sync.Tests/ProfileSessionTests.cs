using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

public sealed class ProfileSessionTests : IDisposable
{
    private readonly ProfileManager children = new(3) { new Profile("1", "Mia"), new Profile("2", "Oskar") };
    private readonly IProfileSessionManager sessions;
    private readonly TestGame game = new();

    public ProfileSessionTests() => sessions = new ProfileSessionManagerStub(children, TimeProvider.System);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Only_one_profile_session_is_active_at_a_time()
    {
        Assert.Null(sessions.Current);
        var mia = game.RunToEnd(() => sessions.Start(children.Get("1")!))!;
        Assert.True(sessions.IsPlaying(children.Get("1")!));
        game.RunToEnd(() => sessions.Start(children.Get("2")!));
        Assert.Equal("Oskar", sessions.Current!.Profile.Nickname);
        // Starting Oskar's session replaces Mia's as the current one without ending it, so her own
        // session still reports that it is playing.
        Assert.True(mia.IsPlaying, "It was taken away, not ended.");
        sessions.Current.PlaySession!.Pause();
        Assert.Null(sessions.Current);
        children.Add(new Profile("3", "Liv"));
        children.Remove(children.Get("1")!);
        // Liv has a session although none was started for her, and Mia's went with her profile.
        // Creating a second one for Oskar is therefore refused.
        Assert.Equal(["Oskar", "Liv"], sessions.Sessions.Select(session => session.Profile.Nickname));
        Assert.Throws<InvalidOperationException>(() => sessions.Create(children.Get("2")!));
    }

    /// <summary>If an id were used again, the new child would get the save of the deleted one.</summary>
    [Fact]
    public void ProfileServiceStub_never_reuses_ids()
    {
        var server = new ProfileServiceStub([new Profile("4", "Ada")], delay: 0.5);
        var first = game.RunToEnd(() => server.Create("Bo"));
        game.RunToEnd(() => server.Delete(first));
        // Ids continue after the highest given one: 4 exists, Bo gets 5, and Cleo gets 6 although
        // 5 is free again.
        Assert.Equal(("5", "6"), (first.Id, game.RunToEnd(() => server.Create("Cleo")).Id));
        Assert.Equal(["Ada", "Cleo"], game.RunToEnd(() => server.GetProfiles()).Select(child => child.Nickname));
        Assert.Throws<ArgumentException>(() => game.RunToEnd(() => server.Update(first)));
        using var gaveUp = new CancellationTokenSource();
        game.RunOnMainThread(() => _ = server.Create("Dana", gaveUp.Token).ContinueWith(_ => { }, TaskScheduler.Default));
        gaveUp.Cancel();
        // Waits longer than the delay of 0.5, so a creation that ignored the cancellation would
        // show up as a third profile.
        game.Wait(1);
        Assert.Equal(2, game.RunToEnd(() => server.GetProfiles()).Count);
    }
}
