namespace Pawnhollow.Engine;

/// <summary>
/// One running game. It owns time, chance, scenes, log, data and content; nothing of it is static, so several can run
/// side by side. A window or a test steps it, frame by frame.
/// </summary>
public sealed class Game : IDisposable
{
    private readonly SynchronizationContext? contextBefore = SynchronizationContext.Current;
    private readonly List<Routine> lastWork = [];

    public Game(GameSettings settings)
    {
        Settings = settings;
        Random = new RandomNumbers(settings.Seed);
        WaitScheduler = new WaitScheduler(Clock, Log) { WorksInLine = settings.RunsSynchronously };
        Content = new Catalogue(Log);
        Services = new Container();
        Services.Bind(this);
        Services.Bind(Clock);
        Services.Bind(Calendar);
        Services.Bind(Log);
        Services.Bind(Random);
        Services.Bind(Content);
        Data = new DataFolder(settings.DataFolder, Log);
        Preferences = new Preferences(Data, Log);
        Services.Bind(Data);
        Services.Bind(Preferences);
        // Each service gets routines of its own, which end with the container that made it.
        Services.Bind<RoutineScope>().From(container => container.Remember(new RoutineScope(WaitScheduler, () => "A service"))).AsTransient().AsScoped();
        Scenes = new SceneList(this);
        Services.Bind(Scenes);
        Display = new Display(this);
        FrameScheduler = new FrameScheduler(Display.RefreshCover);
        Services.Bind(Display);
        Input = new Input(this);
        _ = new Fonts(this);
        Skin = new UISkin(Content, Display.Pictures.PictureRenderer);
        Services.Bind(Input);
        Browser = new Browser(Log, Clock);
        Services.Bind(Browser);
        DeepLinks = new DeepLinks(settings.Arguments);
        Services.Bind(DeepLinks);
        PuppetRigs = new PuppetRigs(this);
        Services.Bind(PuppetRigs);
        Sounds = new Sounds(this);
        Services.Bind(Sounds);
        try
        {
            InMainThread(() =>
            {
                foreach (var part in settings.Installers) part(this);
                Services.Start();
            });
            Log.IsStarting = false;
        }
        catch
        {
            // The folder is free again for the next try.
            Data.Dispose();
            throw;
        }
    }

    public GameSettings Settings { get; }
    public Clock Clock { get; } = new();

    /// <summary>The only one who is asked for the date and the hour. How long something takes is told by <see cref="Clock"/>.</summary>
    public TimeProvider Calendar => Settings.Calendar;

    public RandomNumbers Random { get; }
    public Log Log { get; } = new() { IsStarting = true };
    public Catalogue Content { get; }
    public SceneList Scenes { get; }
    public Display Display { get; }
    public Input Input { get; }

    public Browser Browser { get; }

    public DeepLinks DeepLinks { get; }

    public Sounds Sounds { get; }

    /// <summary>The drawings and movements of the puppets.</summary>
    public PuppetRigs PuppetRigs { get; }

    /// <summary>What lasts from one start to the next.</summary>
    public DataFolder Data { get; }

    public Preferences Preferences { get; }

    /// <summary>The services of the whole game, above those of every scene.</summary>
    public Container Services { get; }

    /// <summary>Whether the game asked to end; the window or the test then disposes it.</summary>
    public bool WantsToQuit { get; private set; }

    /// <summary>Whether it is taken down: no time passes any more, and only its last work goes on.</summary>
    public bool IsEnding { get; private set; }

    /// <summary>True when the device puts the app away, false when it comes back.</summary>
    public event Action<bool>? Suspended;

    /// <summary>Whether the window has the keyboard.</summary>
    public event Action<bool>? Focused;

    /// <summary>The device has hardly any memory left, and may end the game at any moment.</summary>
    public event Action? MemoryLow;

    /// <summary>Before anything is taken down: the moment to save.</summary>
    public event Action? Quitting;

    /// <summary>The most seconds that the end of the game waits for its last work.</summary>
    public double ShutdownTimeout { get; set; } = 1;

    internal WaitScheduler WaitScheduler { get; }
    internal FrameScheduler FrameScheduler { get; }
    internal UISkin Skin { get; }

    /// <summary>
    /// Lets work come to its end although the game ends meanwhile, such as a last message to a server. It has <see cref="ShutdownTimeout"/> then.
    /// Work for which it waits has to be named as well.
    /// </summary>
    public void FinishBeforeExit(Routine work)
    {
        lastWork.RemoveAll(static one => !one.IsRunning);
        lastWork.Add(work);
    }

    /// <summary>Lets another thread read what ships with the game, so that no frame waits for it. In a test it is there at once.</summary>
    public Task RunInBackground(Action read)
    {
        var reading = new Task(read);
        if (Settings.RunsSynchronously) reading.RunSynchronously(TaskScheduler.Default);
        else reading.Start(TaskScheduler.Default);
        return reading;
    }

    /// <summary>Plays one frame that lasts this long.</summary>
    public void Step(double seconds)
    {
        var before = Enter();
        try
        {
            Clock.Advance(seconds);
            Display.Begin();
            Input.Handle();
            DeepLinks.Deliver();
            WaitScheduler.ResumeReady();
            FrameScheduler.Start();
            while (Clock.TakeFixedStep()) FrameScheduler.FixedStep();
            Services.Step();
            Scenes.Step();
            FrameScheduler.Step();
            WaitScheduler.Poll(endOfFrame: false);
            // No object is seen before it has started: those who came during this frame do so now.
            FrameScheduler.Start();
            FrameScheduler.Animate();
            WaitScheduler.ResumeReady();
            FrameScheduler.LateStep();
            Display.MoveCameras();
            FrameScheduler.Destroy();
            Display.Draw();
            WaitScheduler.Poll(endOfFrame: true);
            WaitScheduler.LogUnseenFailures();
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(before);
        }
    }

    /// <summary>Ends the game after this frame.</summary>
    public void Quit() => WantsToQuit = true;

    public void SetSuspended(bool value) => InMainThread(() => Suspended.Raise(value));

    public void WarnOfLowMemory() => InMainThread(() =>
    {
        MemoryLow.Raise();
        Display.FreeUnseen();
    });

    public void SetFocused(bool value)
    {
        if (!value) Input.ReleaseAll();
        InMainThread(() => Focused.Raise(value));
    }

    /// <summary>Does something in the game from outside, such as from a test, as if the game had done it.</summary>
    public void InMainThread(Action action)
    {
        var before = Enter();
        try
        {
            action();
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(before);
        }
    }

    public void Dispose()
    {
        if (IsEnding) return;
        IsEnding = true;
        try
        {
            InMainThread(() =>
            {
                Quitting.Raise();
                WaitScheduler.Finish(lastWork, TimeSpan.FromSeconds(ShutdownTimeout));
                Scenes.End();
                FrameScheduler.Destroy();
                Services.Dispose();
                WaitScheduler.StopAll();
            });
            Display.End();
        }
        finally
        {
            // Whatever went wrong before, what the child has earned reaches the disk.
            Data.Dispose();
            SynchronizationContext.SetSynchronizationContext(contextBefore);
        }
    }

    /// <summary>Lets what waits from now on belong to this game. Returns the context to go back to.</summary>
    private SynchronizationContext? Enter()
    {
        var before = SynchronizationContext.Current;
        WaitScheduler.EnterMainThread();
        SynchronizationContext.SetSynchronizationContext(WaitScheduler.Root.Context);
        return before;
    }
}
