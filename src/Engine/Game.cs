namespace Pawnhollow.Engine;

/// <summary>
/// A running game. It owns its clock, random numbers, scenes, log, data and content: nothing is static, so several games can run side by
/// side. A window or a test calls <see cref="Step"/> for each frame.
/// </summary>
public sealed class Game : IDisposable
{
    private readonly List<Routine> shutdownRoutines = [];

    public Game(GameSettings settings)
    {
        Settings = settings;
        Random = new RandomNumbers(settings.Seed);
        WaitScheduler = new WaitScheduler(Clock, Log) { RunsSynchronously = settings.RunsSynchronously };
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
        // Each service gets its own routine scope, which ends with the container that created the service.
        Services.Bind<RoutineScope>().From(container => container.Remember(new RoutineScope(WaitScheduler, () => "Service"))).AsTransient().AsScoped();
        Scenes = new SceneList(this);
        Services.Bind(Scenes);
        Display = new Display(this);
        FrameScheduler = new FrameScheduler(Display.RefreshCover);
        Services.Bind(Display);
        Input = new Input(this);
        _ = new Fonts(this);
        Theme = new Theme(Content, Display.Pictures.PictureRenderer);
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
                foreach (var install in settings.Installers) install(this);
                Services.Start();
            });
            Log.IsStarting = false;
        }
        catch (Exception exception)
        {
            // Callers can't reach the log of a game that has not started, and on Windows they have no console.
            Log.Error(exception, "The game could not start");
            // Unlock the data folder, so that the game can be started again.
            Data.Dispose();
            throw;
        }
    }

    public GameSettings Settings { get; }
    public Clock Clock { get; } = new();

    /// <summary>The only source of the date and the time of day. Use <see cref="Clock"/> to measure durations.</summary>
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

    /// <summary>The look of all controls.</summary>
    public Theme Theme { get; }

    /// <summary>The drawings and animation clips of all puppets.</summary>
    public PuppetRigs PuppetRigs { get; }

    /// <summary>Files that are kept between sessions.</summary>
    public DataFolder Data { get; }

    public Preferences Preferences { get; }

    /// <summary>Services of the whole game. The container of each scene inherits them.</summary>
    public Container Services { get; }

    /// <summary>Whether <see cref="Quit"/> was called. The window or the test then disposes the game.</summary>
    public bool WantsToQuit { get; private set; }

    /// <summary>
    /// Whether the game is being disposed. Its time has stopped, and only the routines of <see cref="FinishBeforeExit"/> continue.
    /// </summary>
    public bool IsEnding { get; private set; }

    /// <summary>
    /// Raised with true when the app moves to the background or is minimised, and with false when it returns. If the computer sleeps, both
    /// follow when it wakes up.
    /// </summary>
    public event Action<bool>? Suspended;

    /// <summary>Raised with true when the window gets the keyboard focus, and with false when it loses it.</summary>
    public event Action<bool>? Focused;

    /// <summary>Raised when the device is almost out of memory and may end the game at any moment.</summary>
    public event Action? MemoryLow;

    /// <summary>Raised before anything is disposed. This is the moment to save.</summary>
    public event Action? Quitting;

    /// <summary>Maximum time in seconds that <see cref="Dispose"/> waits for the routines of <see cref="FinishBeforeExit"/>.</summary>
    public double ShutdownTimeout { get; set; } = 1;

    internal WaitScheduler WaitScheduler { get; }
    internal FrameScheduler FrameScheduler { get; }

    /// <summary>
    /// Lets a routine finish even if the game ends meanwhile, such as one that sends a last message to a server. At the end of the game it
    /// has <see cref="ShutdownTimeout"/> seconds. Routines that it awaits must be passed to this method too.
    /// </summary>
    public void FinishBeforeExit(Routine work)
    {
        shutdownRoutines.RemoveAll(static one => !one.IsRunning);
        shutdownRoutines.Add(work);
    }

    /// <summary>
    /// Reads files of the game on another thread, so that no frame waits for them. In tests, reads them before it returns.
    /// </summary>
    public Task RunInBackground(Action read)
    {
        var task = new Task(read);
        if (Settings.RunsSynchronously) task.RunSynchronously(TaskScheduler.Default);
        else task.Start(TaskScheduler.Default);
        return task;
    }

    /// <summary>Runs one frame of the given duration.</summary>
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
            Services.Step();
            Scenes.Step();
            FrameScheduler.Step();
            WaitScheduler.Poll(endOfFrame: false);
            // An object must be started before it is drawn, so start those that were created during this frame.
            FrameScheduler.Start();
            FrameScheduler.Animate();
            WaitScheduler.ResumeReady();
            FrameScheduler.LateStep();
            Display.MoveCameras();
            FrameScheduler.Destroy();
            Display.Draw();
            WaitScheduler.Poll(endOfFrame: true);
            WaitScheduler.LogUnobservedFailures();
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(before);
        }
    }

    /// <summary>Makes the game end after this frame.</summary>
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

    /// <summary>Runs code from outside the game, such as a test, as if the game had called it.</summary>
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
                WaitScheduler.Finish(shutdownRoutines, TimeSpan.FromSeconds(ShutdownTimeout));
                Scenes.End();
                FrameScheduler.Destroy();
                Services.Dispose();
                WaitScheduler.StopAll();
            });
            Display.End();
        }
        finally
        {
            // Write the player's progress to the disk, even if something above has failed.
            Data.Dispose();
        }
    }

    /// <summary>Makes this game the owner of all waits that begin from now on, and returns the previous synchronisation context.</summary>
    private SynchronizationContext? Enter()
    {
        var before = SynchronizationContext.Current;
        WaitScheduler.EnterMainThread();
        SynchronizationContext.SetSynchronizationContext(WaitScheduler.Root.Context);
        return before;
    }
}
