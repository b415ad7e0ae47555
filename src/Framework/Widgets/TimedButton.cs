using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>
/// A button that acts only when it is held for a while, for what should not be done by accident. A ring fills round it meanwhile; let go
/// too early, the ring drains, and the next try goes on from there.
/// </summary>
/// <example><code>
/// new TimedButton("trash", Forget, seconds: 2)
/// new TimedButton(completed: Forget).Says("Child.DeleteYes")       // with words it is wide, and fills from the left
/// </code></example>
public sealed class TimedButton : Element
{
    /// <summary>How much of its way the ring still has before it after a sixtieth of a second.</summary>
    private const double FillRest = 0.784;

    private const double GrowthRest = 0.84375;

    /// <summary>Between the words and the edge.</summary>
    private const float Side = 24;

    private readonly Action? connected;
    private readonly Image track = new("hold-track");
    private readonly Image ring = new("hold-ring") { FillFrom = FillFrom.Round, Filled = 0 };
    private readonly Label? words;
    private readonly Button button;
    private double elapsed;
    private bool isCounting;
    private bool wasHeld;

    /// <param name="icon">The sign on it; without one it has words.</param>
    /// <param name="completed">What it does for good.</param>
    /// <param name="seconds">How long it has to be held.</param>
    /// <param name="name">By which code and tests find it; otherwise its sign.</param>
    public TimedButton(string? icon = null, Action? completed = null, double seconds = 2, string? name = null)
        : base((name ?? icon ?? "hold") + " timer")
    {
        Timer = seconds;
        connected = completed;
        if (icon is not null)
        {
            this.Holding(track, ring, button = new Button(icon: icon, name: name));
            return;
        }
        ring = new Image("answer-gold-pressed") { FillFrom = FillFrom.Left, Filled = 0 };
        words = new Label(fontSize: 30) { SmallestSize = 20 };
        this.Holding((button = new Button("answer-word", name: name ?? "hold")).Fill(), ring.Fill(), words.Fill(Side, 0, Side, 0));
    }

    /// <summary>The words on one without a sign.</summary>
    public string Text
    {
        get => words?.Text ?? "";
        set => (words ?? throw new InvalidOperationException($"{this} has a sign and no room for words.")).Text = value;
    }

    /// <summary>How many seconds it has to be held.</summary>
    public double Timer { get; set; }

    /// <summary>By which part of its size it grows until then, from 0 to 1.</summary>
    public float ScaleOffset { get; init; } = 0.1f;

    /// <summary>How far it is, from 0 to 1.</summary>
    public float Progress => Timer > 0 ? (float)(elapsed / Timer) : 0;

    /// <summary>It was held to the end.</summary>
    public event Action? Completed;

    /// <summary>It was let go too early.</summary>
    public event Action? Failed;

    private bool IsHeld => button.IsUsable && (button.Touches.IsHeld || IsHeldByKey);

    private bool IsHeldByKey => Game.Input is { Focus: { IsShown: true } focus } input && focus.Control == button
        && (input.IsHeld(Key.Space) || input.IsHeld(Key.Enter));

    protected override Vector2 Measure(float? width) =>
        words is null ? track.Size : new Vector2(Math.Max(ring.Picture!.Box.Width, words.PreferredWidth + 2 * Side), ring.Picture.Box.Height);

    protected override void OnDisabled()
    {
        elapsed = 0;
        isCounting = wasHeld = false;
        // It goes with all that is in it.
        if (button.IsAlive) Show(0, 1);
    }

    /// <summary>In real time, so that it can also be held while the game rests.</summary>
    protected override void Update()
    {
        var delta = Game.Clock.RealDelta;
        var isHeld = IsHeld;
        if (isHeld && !wasHeld) isCounting = true;
        if (!isHeld && isCounting)
        {
            isCounting = false;
            Failed.Raise();
        }
        wasHeld = isHeld;
        elapsed = Math.Clamp(isCounting ? elapsed + delta : elapsed - delta, 0, Math.Max(Timer, 0));
        var progress = isCounting && elapsed >= Timer ? 1 : Progress;
        Show(progress, delta * 60);
        if (progress < 1 || !isCounting) return;
        elapsed = 0;
        isCounting = false;
        connected.Raise();
        Completed.Raise();
    }

    private void Show(float progress, double frames)
    {
        ring.Filled = Follow(ring.Filled, progress, FillRest);
        words?.Colour = ring.Filled < 0.5f ? InterfaceColours.Cream : InterfaceColours.Ink;
        button.GameObject.Scale = new Vector2(Follow(button.GameObject.Scale.X, 1 + progress * ScaleOffset, GrowthRest));

        float Follow(float from, float to, double rest) => to + (from - to) * (float)Math.Pow(rest, frames);
    }
}
