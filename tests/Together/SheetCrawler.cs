using System.Globalization;
using System.Numerics;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// Opens each sheet and all sheets that can be reached from it, and double-taps each control there. Records reactions that no user can
/// have intended.
/// </summary>
/// <param name="prepare">Starts a game in which the sheets can be opened. Called again when a tap has led away from there.</param>
/// <param name="services">Services that the game uses.</param>
internal sealed class SheetCrawler(Func<TestGame> prepare, SlowServices? services = null)
{
    private const int MaxDepth = 5;

    /// <summary>Number of controls to test in a group of similar ones, such as the keys of a keypad.</summary>
    private const int Alike = 2;

    /// <summary>Minimum time to read a question before it may be answered, in seconds; allows for rounding to frames.</summary>
    private const double TimeToRead = 0.48;

    /// <summary>Number of frames after a tap in which a waiting indicator must appear.</summary>
    private const int FramesUntilSign = 2;

    private static readonly double[] Gaps = [0.1, 0.2, 0.4];

    /// <summary>Length of the primary button's animation. It acts after that, and the animation itself shows that it was tapped.</summary>
    private const int FramesOfPetals = 22;

    /// <summary>Seconds after the second tap at which a waiting user presses Escape; used in turn.</summary>
    private static readonly double[] Moments = [0, 0.3, 1, 3];

    private readonly HashSet<string> known = [];
    private readonly Dictionary<Sheet, double> opened = [];
    private readonly SheetReader reader = new();
    private TestGame game = null!;
    private string home = "";
    private int children;
    private Type type = typeof(Sheet);
    private double touchedAt;
    private int framesSinceTouch;
    private double waitsSince;
    private string? touched;
    private int framesUntilSign;

    /// <summary>Wrong reactions and where they happened.</summary>
    public SortedSet<string> Faults { get; } = [];

    /// <summary>Texts that don't fit their background.</summary>
    public IReadOnlyCollection<string> Misfits => reader.Misfits;

    /// <summary>Names of all opened sheets.</summary>
    public SortedSet<string> Seen { get; } = [];

    public int DoubleTaps { get; private set; }

    /// <summary>Number of double taps that had to wait for a service.</summary>
    public int Waits { get; private set; }

    /// <summary>Number of times a new game was started.</summary>
    public int Restarts { get; private set; }

    private Screens Screens => game.Game.Services.Get<Screens>();

    private SpinnerView Spinner => game.Game.Services.Get<SpinnerView>();

    private double Now => game.Game.Clock.RealTime;

    private bool IsAtHome => game.Game.Scenes.Active?.Name == home && game.Game.Display.Cover is null && !Spinner.Visible
        && game.Game.Services.Get<IProfileManager>().Count == children;

    /// <summary>Whether the game shows that it is waiting.</summary>
    private bool IsWaiting => Spinner.Visible || Screens.Open.Any(sheet => sheet is Question { IsWaiting: true }
        || sheet.Page.GameObject.AllBelow<PrimaryButton>().Any(primaryButton => primaryButton.Locked && primaryButton.GameObject.Name == "wait"));

    public void Walk(IEnumerable<Type> sheets)
    {
        Begin();
        foreach (var one in sheets)
        {
            type = one;
            var ways = new Queue<SheetPath>([new([])]);
            while (ways.TryDequeue(out var way))
            {
                if (!Go(way) || !known.Add(Describe())) continue;
                reader.Read(game, way.Describe(type), () => Screens.Open.Select(sheet => sheet.GameObject).TakeLast(1));
                var isThere = true;
                foreach (var control in Controls().Select(control => control.GameObject.Path).ToArray())
                {
                    var hasWaited = false;
                    foreach (var gap in LongTests.IsWanted ? Gaps : [Gaps[DoubleTaps % Gaps.Length]])
                    {
                        if (isThere || Go(way)) hasWaited = TouchTwice(control, gap, way);
                        isThere = false;
                    }
                    if (way.Length == MaxDepth) continue;
                    if (hasWaited) ways.Enqueue(way.ThenRefused(control));
                    if (IsAtHome && Screens.Open.Count > 0 && (!known.Contains(Describe()) || Find(control) is Toggle)) ways.Enqueue(way.Then(control));
                }
            }
        }
    }

    /// <summary>Checks the texts on screens that are not sheets.</summary>
    public void ReadScenes(params IEnumerable<string> names)
    {
        Begin();
        foreach (var name in names)
        {
            game.Load(name);
            Look(2);
            reader.Read(game, name, () => game.Game.Scenes.Active!.All<Canvas>().Select(canvas => canvas.GameObject));
        }
    }

    private void Begin()
    {
        Restarts++;
        services?.AnswerNormally(game);
        game = prepare();
        (home, children) = (game.Game.Scenes.Active!.Name, game.Game.Services.Get<IProfileManager>().Count);
    }

    /// <summary>Opens the sheet again and follows the path. Returns false if the path now leads somewhere else.</summary>
    private bool Go(SheetPath way)
    {
        services?.AnswerNormally(game);
        if (!IsAtHome) Begin();
        opened.Clear();
        game.RunOnMainThread(() =>
        {
            foreach (var sheet in Screens.Open.ToArray()) sheet.Close();
        });
        game.Wait(0.25);
        game.RunOnMainThread(() => _ = Screens.Show(SheetSamples.Make(type, game.Game.Scenes.Active!)));
        Look(0.55);
        LetLoad();
        var topmost = Write(null);
        for (var i = 0; i < way.Length; i++)
        {
            if (Find(way.Controls[i]) is not { } found) return false;
            if (i == way.Accepted) services?.Refuse();
            Press(found.ScreenPosition);
            Look(0.55);
            topmost = Write(topmost);
            LetLoad();
            if (IsWaiting || game.Game.Scenes.Active?.Name != home) return false;
        }
        services?.AnswerNormally(game);
        return Screens.Open.Count > 0;
    }

    /// <summary>Waits for sheets that ask a service before they show their content, or open with its answer.</summary>
    private void LetLoad()
    {
        if (!IsWaiting) return;
        for (var tries = 0; tries < 200 && IsWaiting; tries++)
        {
            Thread.Sleep(1);
            Look(0.02);
        }
        Look(0.55);
    }

    /// <summary>Types the sample text into a sheet when it opens.</summary>
    private Sheet? Write(Sheet? before)
    {
        var topmost = Screens.Open.Count > 0 ? Screens.Open[^1] : null;
        if (topmost is null || topmost == before) return topmost;
        game.Game.Input.Type(SheetSamples.SampleTextFor(topmost));
        Look(0.1);
        return topmost;
    }

    /// <summary>Taps a control twice. Returns whether the user had to wait.</summary>
    private bool TouchTwice(string path, double gap, SheetPath way)
    {
        if (Find(path) is not { } control) return false;
        DoubleTaps++;
        services?.SlowDown(game);
        var (point, where) = (control.ScreenPosition, $"{way.Then(path).Describe(type)}, {gap.ToString(CultureInfo.InvariantCulture)} s");
        var (before, start, failures) = (opened.Keys.ToHashSet(), Now, game.Failures.Count());
        (touched, framesUntilSign) = (where, FramesUntilSign + (control is PrimaryButton ? FramesOfPetals : 0));
        Press(point);
        Look(start + gap - Now);
        Press(point);
        Look(1);
        touched = null;
        var came = opened.Keys.Where(sheet => !before.Contains(sheet)).ToArray();
        foreach (var twice in came.GroupBy(Name).Where(alike => alike.Count() > 1)) Faults.Add($"{where}: {twice.Key} opens {twice.Count()} times");
        if (services is null) return false;
        var hasToWait = IsWaiting;
        if (hasToWait)
        {
            Waits++;
            GiveUp(where);
        }
        ExpectNothingLater(where);
        foreach (var failure in game.Failures.Skip(failures)) Faults.Add($"{where}: {failure}");
        services.AnswerNormally(game);
        return hasToWait;
    }

    /// <summary>
    /// Presses Escape early, when it may have no effect, and again after five seconds, when it must end the wait. Then a control must be
    /// usable.
    /// </summary>
    private void GiveUp(string where)
    {
        Look(Moments[DoubleTaps % Moments.Length]);
        game.Press(Key.Escape);
        Look(waitsSince + 5.1 - Now);
        game.Press(Key.Escape);
        Look(1.5);
        if (IsWaiting) Faults.Add($"{where}: can't be given up");
        else if (Controls().Count == 0 && game.Game.Scenes.Active?.Name == home && Screens.Open.Count > 0)
            Faults.Add($"{where}: nothing can be touched any more");
    }

    /// <summary>
    /// After the user has stopped waiting, or for requests in the background, a late answer must not change the screen, except for a message that the
    /// operation has failed. The request must succeed completely or change nothing.
    /// </summary>
    private void ExpectNothingLater(string where)
    {
        var (scene, before, failures) = (game.Game.Scenes.Active, Screens.Open.ToArray(), CountLateFailures());
        // The tap has started a transition, which the user can already see.
        var isLeaving = game.Game.Display.Cover is not null;
        if (!services!.Answer(game) || isLeaving) return;
        Look(0.1);
        if (IsWaiting) Faults.Add($"{where}: waits again after a late answer");
        // After a logout, the start screen leads on to the children who stay.
        if (game.Game.Scenes.Active != scene && scene?.Name != nameof(FamilyIntro)) Faults.Add($"{where}: leads to {game.Game.Scenes.Active?.Name} late");
        foreach (var late in Screens.Open.Except(before).Where(sheet => sheet is not Question || CountLateFailures() == failures))
            Faults.Add($"{where}: {Name(late)} comes late");
        foreach (var gone in before.Except(Screens.Open)) Faults.Add($"{where}: {Name(gone)} goes late");
        if (!services.HaveSameData(game)) Faults.Add($"{where}: ends neither whole nor not at all");

        int CountLateFailures() => game.Lines.Count(line => line.Message.StartsWith("The operation failed after the user had stopped waiting"));
    }

    private void Press(Vector2 point)
    {
        game.Game.Input.Press(point);
        Look(0.03);
        game.Game.Input.Release(point);
        (touchedAt, framesSinceTouch) = (Now, 0);
        Look(0.02);
    }

    /// <summary>
    /// Steps the game. Records sheets that open, waiting indicators that appear too late, and questions that close before they could be
    /// read.
    /// </summary>
    private void Look(double seconds)
    {
        for (var end = Now + seconds; Now < end;)
        {
            var wasWaiting = IsWaiting;
            game.Step();
            if (!wasWaiting) waitsSince = Now;
            if (++framesSinceTouch > framesUntilSign && touched is not null && !wasWaiting && IsWaiting)
                Faults.Add($"{touched}: says only after {framesSinceTouch} frames that it takes its time");
            foreach (var sheet in Screens.Open.Where(sheet => !opened.ContainsKey(sheet)).ToArray())
            {
                opened[sheet] = Now;
                Seen.Add(Name(sheet));
                sheet.VisibleChanged += isVisible =>
                {
                    // Other questions close together with the sheet that has opened them.
                    if (!isVisible && Now - touchedAt < 0.1 && IsQuestion(sheet) && Now - opened.GetValueOrDefault(sheet, double.NegativeInfinity) < TimeToRead
                        && sheet is not Question { IsWaiting: true })
                        Faults.Add($"{type.Name}: {Name(sheet)} is answered before anybody could read it");
                };
            }
        }
    }

    private static bool IsQuestion(Sheet sheet)
    {
        for (var above = sheet.GetType(); above is not null; above = above.BaseType)
        {
            if (above.IsGenericType && above.GetGenericTypeDefinition() == typeof(Sheet<>)) return true;
        }
        return false;
    }

    /// <summary>Name of a sheet; for a question its first text, because many have the same type.</summary>
    private static string Name(Sheet sheet) => sheet is Question
        ? $"\"{sheet.Page.GameObject.AllBelow<Label>().FirstOrDefault(label => label.Text.Length > 0)?.Text}\"" : sheet.GetType().Name;

    /// <summary>Identifies the state of the screen. A question without another sheet is marked, because its answer leads nowhere.</summary>
    private string Describe() => (Screens.Open is [var only] && IsQuestion(only) ? "alone: " : "") + Name(Screens.Open[^1])
        + string.Join(", ", Controls().Select(control => control.GameObject.Name));

    /// <summary>The container of a control. An avatar button has a parent of its own for its ring, so use the one above.</summary>
    private static GameObject? PlaceOf(Control control) => control.GameObject.Parent is { } parent && parent.Find<AvatarButton>() is not null
        ? parent.Parent
        : control.GameObject.Parent;

    private Control? Find(string path) => Controls(all: true).Find(control => control.GameObject.Path == path);

    /// <summary>The controls on the topmost sheet that can be tapped.</summary>
    private List<Control> Controls(bool all = false)
    {
        if (Screens.Open.Count == 0) return [];
        var found = Screens.Open[^1].GameObject.AllBelow<Control>()
            .Where(control => control.IsUsable && game.Game.Input.FindArea(control.ScreenPosition) == control.TouchArea);
        return [.. all ? found : found.GroupBy(control => (PlaceOf(control), control.GetType(), (control as Button)?.Picture)).SelectMany(alike =>
            alike.Count() > 4 ? alike.Take(Alike) : alike)];
    }
}
