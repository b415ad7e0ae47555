using System.Diagnostics;
using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Galleries;
using Pawnhollow.Sync;

namespace Pawnhollow.Benchmarks;

/// <summary>Cost of synchronising a child's progress, with real servers on this machine.</summary>
public static class SyncBenchmarks
{
    private const int Saves = 20;

    [Measured("What synchronising adds to the longest frame", 4)]
    public static double LongestFrame()
    {
        using var localServiceHost = new LocalServiceHost();
        using var device = new Device(localServiceHost);
        device.SwitchTo(device.Children.Current!, play: nameof(BeachChapter));
        // Warm up: the first run takes longer.
        device.LongestFrame();
        var alone = device.LongestFrame();
        var child = device.SignIn();
        device.SwitchTo(child, play: nameof(BeachChapter));
        var together = device.LongestFrame();
        return device.HasUploaded(child)
            ? together - alone
            : throw new InvalidOperationException("Nothing was synchronised, so there is nothing to measure.");
    }

    [Measured("Catching up after a month", 5, "s")]
    public static double AfterAMonth()
    {
        using var localServiceHost = new LocalServiceHost();
        using (var one = new Device(localServiceHost))
        {
            one.SwitchTo(one.SignIn(), play: nameof(BeachChapter));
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
            game = new BenchmarkGame(
                one =>
                {
                    one.Services.Bind(localServiceHost.Services.Addresses);
                    // Upload each change. By default there are 15 seconds between two uploads, longer than this benchmark takes.
                    one.Services.Bind(new ProfileSyncStorageOnStateChangedSettings { Interval = 0 });
                },
                AllContent.Install,
                AllGalleries.Install);
            Game.Browser.Opener = browserDriver.Open;
        }

        public Game Game => game.Game;

        public FamilyTrial Family => Game.Services.Get<FamilyTrial>();

        public IProfileManager Children => Game.Services.Get<IProfileManager>();

        /// <summary>Logs the family in. From now on everything that its first child saves is uploaded.</summary>
        public IProfile SignIn(bool andFetch = true)
        {
            Play(() => Family.Login.Login());
            var child = new Profile("child-nora", "Nora");
            if (!andFetch) return child;
            Play(() => Family.Children.Synchronize());
            return Children.Get(child.Id)!;
        }

        /// <summary>Switches to a profile and waits until the transition is over.</summary>
        public void SwitchTo(IProfile child, string play)
        {
            Play(async () => await Game.Services.Get<CurrentProfile>().SwitchTo(child, play));
            for (var frame = 0; frame < 200; frame++) Frame();
        }

        /// <summary>Returns whether the cloud has most of the play time that was added here.</summary>
        public bool HasUploaded(IProfile child)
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

        /// <summary>
        /// The longest frame after a change of the progress, as the median of all changes. There is one every half second.
        /// </summary>
        public double LongestFrame()
        {
            var longest = Enumerable.Range(0, Saves).Select(_ =>
            {
                Game.InMainThread(AddPlayTime);
                return Enumerable.Range(0, 30).Max(_ => Frame());
            }).Order().ToArray();
            return longest[Saves / 2];
        }

        public void Dispose()
        {
            game.Dispose();
            browserDriver.Dispose();
        }

        private void AddPlayTime() =>
            Game.Scenes.Find(nameof(ProfileContext))!.Services.Get<ProfileStatusManager>().Change(status => status.PlayTime++);

        /// <summary>
        /// Runs a frame and returns its duration in milliseconds. Sleeps afterwards, because the servers need real time, not game time.
        /// </summary>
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
