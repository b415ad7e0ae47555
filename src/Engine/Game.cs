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
        Waits = new Waits(Clock, Log) { WorksInLine = settings.WorksInLine };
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
        Services.Bind<Routines>().From(container => container.Remember(new Routines(Waits, () => "A service"))).PerUse().PerContainer();
        Scenes = new SceneList(this);
        Services.Bind(Scenes);
        Display = new Display(this);
        Frames = new Frames(Display.Breathe);
        Services.Bind(Display);
        Input = new Input(this);
        _ = new Fonts(this);
        Kit = new Kit(Content, Display.Pictures.Brush);
        Services.Bind(Input);
        Browser = new Browser(Log, Clock);
        Services.Bind(Browser);
        Links = new Links(settings.Arguments);
        Services.Bind(Links);
        Figures = new Figures(this);
        Services.Bind(Figures);
        Sounds = new Sounds(this);
        Services.Bind(Sounds);
        try
        {
            InMainThread(() =>
            {
                foreach (var part in settings.Parts) part(this);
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

    public Links Links { get; }

    public Sounds Sounds { get; }

    /// <summary>The drawings and movements of the puppets.</summary>
    public Figures Figures { get; }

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
    public event Action<bool>? Paused;

    /// <summary>Whether the window has the keyboard.</summary>
    public event Action<bool>? Focused;

    /// <summary>The device has hardly any memory left, and may end the game at any moment.</summary>
    public event Action? MemoryLow;

    /// <summary>Before anything is taken down: the moment to save.</summary>
    public event Action? Quitting;

    /// <summary>The most seconds that the end of the game waits for its last work.</summary>
    public double PatienceAtEnd { get; set; } = 1;

    internal Waits Waits { get; }
    internal Frames Frames { get; }
    internal Kit Kit { get; }

    /// <summary>
    /// Lets work come to its end although the game ends meanwhile, such as a last message to a server. It has <see cref="PatienceAtEnd"/> then.
    /// Work for which it waits has to be named as well.
    /// </summary>
    public void Finish(Routine work)
    {
        lastWork.RemoveAll(static one => !one.IsRunning);
        lastWork.Add(work);
    }

    /// <summary>Lets another thread read what ships with the game, so that no frame waits for it. In a test it is there at once.</summary>
    public Task ReadAhead(Action read)
    {
        var reading = new Task(read);
        if (Settings.WorksInLine) reading.RunSynchronously(TaskScheduler.Default);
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
            Links.Deliver();
            Waits.GoOn();
            Frames.Start();
            while (Clock.TakeFixedStep()) Frames.FixedStep();
            Services.Step();
            Scenes.Step();
            Frames.Step();
            Waits.Poll(endOfFrame: false);
            // No object is seen before it has started: those who came during this frame do so now.
            Frames.Start();
            Frames.Animate();
            Waits.GoOn();
            Frames.LateStep();
            Display.MoveCameras();
            Frames.Destroy();
            Display.Draw();
            Waits.Poll(endOfFrame: true);
            Waits.LogUnseenFailures();
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(before);
        }
    }

    /// <summary>Ends the game after this frame.</summary>
    public void Quit() => WantsToQuit = true;

    public void SetPaused(bool value) => InMainThread(() => Paused.Raise(value));

    public void WarnOfLowMemory() => InMainThread(() =>
    {
        MemoryLow.Raise();
        Display.FreeUnseen();
    });

    public void SetFocused(bool value)
    {
        if (!value) Input.LetGo();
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
                Waits.Finish(lastWork, TimeSpan.FromSeconds(PatienceAtEnd));
                Scenes.End();
                Frames.Destroy();
                Services.Dispose();
                Waits.StopAll();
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
        Waits.EnterMainThread();
        SynchronizationContext.SetSynchronizationContext(Waits.Root.Context);
        return before;
    }
}
