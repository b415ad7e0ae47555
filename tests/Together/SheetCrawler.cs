using System.Globalization;
using System.Numerics;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// Opens one sheet after the other, and whatever comes from there, and touches everything on it twice. It writes down each touch that was
/// answered as nobody can have meant it.
/// </summary>
/// <param name="prepare">Brings a game to where its sheets can be opened. Called anew when a touch has led away from there.</param>
/// <param name="services">Those that the game asks.</param>
internal sealed class SheetCrawler(Func<TestGame> prepare, SlowServices? services = null)
{
    private const int Deepest = 5;

    /// <summary>So many alike are enough, such as the keys of a pad.</summary>
    private const int Alike = 2;

    /// <summary>A question needs so long to be read, in seconds; frames are rounded.</summary>
    private const double TimeToRead = 0.48;

    /// <summary>So soon after a touch one sees that it takes its time.</summary>
    private const int FramesUntilSign = 2;

    private static readonly double[] Gaps = [0.1, 0.2, 0.4];

    /// <summary>A flower acts when its petals have flown off. That too shows that it was touched.</summary>
    private const int FramesOfPetals = 22;

    /// <summary>So many seconds after the second touch, in turn, a user who has to wait tries Escape.</summary>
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

    /// <summary>What was answered wrongly, and where.</summary>
    public SortedSet<string> Faults { get; } = [];

    /// <summary>Words that stick out of their paper.</summary>
    public IReadOnlyCollection<string> Misfits => reader.Misfits;

    /// <summary>All that was opened.</summary>
    public SortedSet<string> Seen { get; } = [];

    public int Touches { get; private set; }

    /// <summary>How many of them had to wait for a service.</summary>
    public int Waits { get; private set; }

    /// <summary>How often it had to begin anew.</summary>
    public int Beginnings { get; private set; }

    private Screens Screens => game.Game.Services.Get<Screens>();

    private SpinnerView Sign => game.Game.Services.Get<SpinnerView>();

    private double Now => game.Game.Clock.RealTime;

    private bool IsAtHome => game.Game.Scenes.Active?.Name == home && game.Game.Display.Cover is null && !Sign.Visible
        && game.Game.Services.Get<IProfileManager>().Count == children;

    /// <summary>Whether something says that it takes its time.</summary>
    private bool IsWaiting => Sign.Visible || Screens.Open.Any(sheet => sheet is Question { IsWaiting: true }
        || sheet.Page.GameObject.AllBelow<PrimaryButton>().Any(primaryButton => primaryButton.IsClosed && primaryButton.GameObject.Name == "wait"));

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
                    foreach (var gap in LongTests.IsWanted ? Gaps : [Gaps[Touches % Gaps.Length]])
                    {
                        if (isThere || Go(way)) hasWaited = TouchTwice(control, gap, way);
                        isThere = false;
                    }
                    if (way.Length == Deepest) continue;
                    if (hasWaited) ways.Enqueue(way.ThenRefused(control));
                    if (IsAtHome && Screens.Open.Count > 0 && (!known.Contains(Describe()) || Find(control) is Toggle)) ways.Enqueue(way.Then(control));
                }
            }
        }
    }

    /// <summary>Reads what stands on a screen that is no sheet.</summary>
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
        Beginnings++;
        services?.Mend(game);
        game = prepare();
        (home, children) = (game.Game.Scenes.Active!.Name, game.Game.Services.Get<IProfileManager>().Count);
    }

    /// <summary>Opens the sheet anew and touches what leads on. False when that leads somewhere else now.</summary>
    private bool Go(SheetPath way)
    {
        services?.Mend(game);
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
        services?.Mend(game);
        return Screens.Open.Count > 0;
    }

    /// <summary>Some sheets ask a service before anything stands on them, and others come with its answer.</summary>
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

    /// <summary>Writes on a sheet what it asks for, once.</summary>
    private Sheet? Write(Sheet? before)
    {
        var topmost = Screens.Open.Count > 0 ? Screens.Open[^1] : null;
        if (topmost is null || topmost == before) return topmost;
        game.Game.Input.Type(SheetSamples.WordsFor(topmost));
        Look(0.1);
        return topmost;
    }

    /// <summary>Tells whether one had to wait.</summary>
    private bool TouchTwice(string path, double gap, SheetPath way)
    {
        if (Find(path) is not { } control) return false;
        Touches++;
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
        services.Mend(game);
        return hasToWait;
    }

    /// <summary>Escape does nothing at first, and then leads out. Something can be touched again.</summary>
    private void GiveUp(string where)
    {
        Look(Moments[Touches % Moments.Length]);
        game.Press(Key.Escape);
        Look(waitsSince + 5.1 - Now);
        game.Press(Key.Escape);
        Look(1.5);
        if (IsWaiting) Faults.Add($"{where}: can't be given up");
        else if (Controls().Count == 0 && game.Game.Scenes.Active?.Name == home && Screens.Open.Count > 0) Faults.Add($"{where}: nothing can be touched any more");
    }

    /// <summary>
    /// Nobody waits for a service, or nobody was told that it was asked. So its answer changes nothing that one sees, and what was asked for is
    /// done whole or not at all.
    /// </summary>
    private void ExpectNothingLater(string where)
    {
        var (scene, before) = (game.Game.Scenes.Active, Screens.Open.ToArray());
        // The touch leads somewhere else, and one sees that already.
        var isLeaving = game.Game.Display.Cover is not null;
        if (!services!.Answer(game) || isLeaving) return;
        Look(0.1);
        if (IsWaiting) Faults.Add($"{where}: waits again after a late answer");
        if (game.Game.Scenes.Active != scene) Faults.Add($"{where}: leads to {game.Game.Scenes.Active?.Name} late");
        foreach (var late in Screens.Open.Except(before)) Faults.Add($"{where}: {Name(late)} comes late");
        foreach (var gone in before.Except(Screens.Open)) Faults.Add($"{where}: {Name(gone)} goes late");
        if (!services.KnowTheSame(game)) Faults.Add($"{where}: ends neither whole nor not at all");
    }

    private void Press(Vector2 point)
    {
        game.Game.Input.Press(point);
        Look(0.03);
        game.Game.Input.Release(point);
        (touchedAt, framesSinceTouch) = (Now, 0);
        Look(0.02);
    }

    /// <summary>Lets time pass, and notes who comes, and who goes before anybody could read it.</summary>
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
                    // Others go with the sheet that has asked them.
                    if (!isVisible && Now - touchedAt < 0.1 && IsQuestion(sheet) && Now - opened.GetValueOrDefault(sheet, double.NegativeInfinity) < TimeToRead && sheet is not Question { IsWaiting: true })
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

    /// <summary>By its words, where many are of one kind.</summary>
    private static string Name(Sheet sheet) => sheet is Question
        ? $"\"{sheet.Page.GameObject.AllBelow<Label>().FirstOrDefault(label => label.Text.Length > 0)?.Text}\"" : sheet.GetType().Name;

    /// <summary>The answer to a question leads on only where another sheet has asked it.</summary>
    private string Describe() => (Screens.Open is [var only] && IsQuestion(only) ? "alone: " : "") + Name(Screens.Open[^1]) + string.Join(", ", Controls().Select(control => control.GameObject.Name));

    /// <summary>The ring of a face is alone in its parent.</summary>
    private static GameObject? PlaceOf(Control control) => control.GameObject.Parent is { } parent && parent.Find<AvatarButton>() is not null ? parent.Parent : control.GameObject.Parent;

    private Control? Find(string path) => Controls(all: true).Find(control => control.GameObject.Path == path);

    /// <summary>What a finger could reach on the topmost sheet.</summary>
    private List<Control> Controls(bool all = false)
    {
        if (Screens.Open.Count == 0) return [];
        var found = Screens.Open[^1].GameObject.AllBelow<Control>()
            .Where(control => control.IsUsable && game.Game.Input.FindArea(control.ScreenPosition) == control.Touches);
        return [.. all ? found : found.GroupBy(control => (PlaceOf(control), control.GetType(), (control as Button)?.Look)).SelectMany(alike => alike.Count() > 4 ? alike.Take(Alike) : alike)];
    }
}
