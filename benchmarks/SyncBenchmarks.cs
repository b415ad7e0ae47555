using System.Diagnostics;
using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Galleries;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;
using Pawnhollow.Tests;

namespace Pawnhollow.Benchmarks;

/// <summary>What it costs that a child has the same progress everywhere, with real servers on this machine.</summary>
public static class SyncBenchmarks
{
    private const int Saves = 20;

    [Measured("What synchronising adds to the longest frame", 4)]
    public static double LongestFrame()
    {
        using var localServiceHost = new LocalServiceHost();
        using var device = new Device(localServiceHost);
        device.Let(device.Children.Current!, play: nameof(BeachChapter));
        // What happens for the first time takes longer.
        device.LongestFrame();
        var alone = device.LongestFrame();
        var child = device.SignIn();
        device.Let(child, play: nameof(BeachChapter));
        var together = device.LongestFrame();
        return device.HasSent(child)
            ? together - alone
            : throw new InvalidOperationException("Nothing was synchronised, so there is nothing to measure.");
    }

    [Measured("Catching up after a month", 5, "s")]
    public static double AfterAMonth()
    {
        using var localServiceHost = new LocalServiceHost();
        using (var one = new Device(localServiceHost))
        {
            one.Let(one.SignIn(), play: nameof(BeachChapter));
            one.LongestFrame();
        }
        using var other = new Device(localServiceHost);
        var child = other.SignIn(andFetch: false);
        var token = ((IAuthorizationTokenProvider)other.Family.Login).AuthorizationToken!;
        (token.AccessToken, token.IssuedAt) = ("worthless", TimeProvider.System.Now.AddDays(-31).Ticks);
        var watch = Stopwatch.StartNew();
        other.Play(() => other.Family.Children.Synchronize(child));
        var time = watch.Elapsed.TotalSeconds;
        return other.Game.Services.Get<ProfileFiles>().Use(child, file => file.Progress.Status.PlayTime) > 0
            ? time
            : throw new InvalidOperationException("The child has nothing on the other device.");
    }

    private sealed class Device : IDisposable
    {
        private readonly BenchmarkGame game;
        private readonly BrowserDriver browserDriver = new() { Name = "Eva Lind" };

        public Device(LocalServiceHost localServiceHost)
        {
            game = new BenchmarkGame(one => one.Services.Bind(localServiceHost.Services.Addresses), AllContent.Install, AllGalleries.Install);
            Game.Browser.Opener = browserDriver.Open;
        }

        public Game Game => game.Game;

        public FamilyTrial Family => Game.Services.Get<FamilyTrial>();

        public IProfileManager Children => Game.Services.Get<IProfileManager>();

        /// <summary>Whatever the first child of the family saves from now on is sent.</summary>
        public IProfile SignIn(bool andFetch = true)
        {
            Play(() => Family.Login.Login());
            var child = new Profile("child-nora", "Nora");
            if (!andFetch) return child;
            Play(() => Family.Children.Synchronize());
            return Children.Get(child.Id)!;
        }

        /// <summary>The child plays when the last cover is gone.</summary>
        public void Let(IProfile child, string play)
        {
            Play(async () => await Game.Services.Get<CurrentProfile>().SwitchTo(child, play));
            for (var frame = 0; frame < 200; frame++) Frame();
        }

        /// <summary>Whether the cloud has about all that the child has earned here.</summary>
        public bool HasSent(IProfile child)
        {
            var storage = Family.StorageOf(child);
            var played = 0f;
            Play(async () => played = new ProgressionCommit(new Commit(
                (await storage.Service.GetMetadata(storage.GetCloudResourcePath("state"))).Metadata)).Progression.PlayTime);
            return played > Saves / 2;
        }

        public void Play(Func<Task> work)
        {
            Task? task = null;
            Game.InMainThread(() => task = work());
            while (!task!.IsCompleted) Frame();
            if (task.Exception is { } failure) throw failure;
        }

        /// <summary>While a child earns something every half second: the median over all of that of the longest frame after it.</summary>
        public double LongestFrame()
        {
            var longest = Enumerable.Range(0, Saves).Select(_ =>
            {
                Game.InMainThread(Earn);
                return Enumerable.Range(0, 30).Max(_ => Frame());
            }).Order().ToArray();
            return longest[Saves / 2];
        }

        public void Dispose()
        {
            game.Dispose();
            browserDriver.Dispose();
        }

        private void Earn() =>
            Game.Scenes.Find(nameof(ProfileContext))!.Services.Get<ProfileStatusManager>().Change(status => status.PlayTime++);

        /// <summary>The servers need time of the wall clock, which is not the game's.</summary>
        private double Frame()
        {
            var start = Stopwatch.GetTimestamp();
            Game.Step(1.0 / 60);
            var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            Thread.Sleep(4);
            return time;
        }
    }
}
