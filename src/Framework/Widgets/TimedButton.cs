using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>
/// A button that must be held for a while, to prevent accidents. A ring fills meanwhile; if the button is released too early, the ring
/// drains, and the next try continues from there.
/// </summary>
/// <example><code>
/// new TimedButton("trash", Forget, seconds: 2)
/// new TimedButton(completed: Forget).Localized("delete-profile")   // with a text, the button is wide and fills from the left
/// </code></example>
public sealed class TimedButton : Element
{
    /// <summary>Share of the distance to its target value that is left after 1/60 s, for the ring and for the size of the button.</summary>
    private const double RingRemainder = 0.784;

    private const double ScaleRemainder = 0.84375;

    /// <summary>Distance between the text and the edge.</summary>
    private const float TextPadding = 24;

    private readonly Action? onCompleted;
    private readonly Image track = new("hold-track");
    private readonly Image ring = new("hold-ring") { FillFrom = FillFrom.Round, Filled = 0 };
    private readonly Label? label;
    private readonly Button button;
    private double elapsed;
    private bool isCounting;
    private bool wasHeld;
    private bool isSpent;

    /// <param name="icon">Icon of the button. Without one, the button is wide and has a text.</param>
    /// <param name="completed">Called when the button was held long enough.</param>
    /// <param name="seconds">Seconds to hold the button.</param>
    /// <param name="name">Object name, for code and tests. Default: the icon.</param>
    public TimedButton(string? icon = null, Action? completed = null, double seconds = 2, string? name = null)
        : base((name ?? icon ?? "hold") + " timer")
    {
        Timer = seconds;
        onCompleted = completed;
        if (icon is not null)
        {
            this.Holding(track, ring, button = new Button(icon: icon, name: name));
            return;
        }
        ring = new Image("answer-gold-pressed") { FillFrom = FillFrom.Left, Filled = 0 };
        label = new Label(fontSize: 30) { SmallestSize = 20 };
        this.Holding((button = new Button("answer-word", name: name ?? "hold")).Fill(), ring.Fill(), label.Fill(TextPadding, 0, TextPadding, 0));
    }

    /// <summary>Text of a button without an icon.</summary>
    public string Text
    {
        get => label?.Text ?? "";
        set => (label ?? throw new InvalidOperationException($"{this} has an icon and can't show a text.")).Text = value;
    }

    /// <summary>Seconds to hold the button.</summary>
    public double Timer { get; set; }

    /// <summary>How much the button grows while it is held, as a share of its size.</summary>
    public float ScaleOffset { get; init; } = 0.1f;

    /// <summary>Whether the button empties after it has acted, and can be held again. Otherwise, it acts only once and stays full.</summary>
    public bool ResetsOnEnd { get; init; } = true;

    /// <summary>Share of <see cref="Timer"/> for which the button has been held, from 0 to 1. Falls again after a release.</summary>
    public float Progress => Timer > 0 ? (float)(elapsed / Timer) : 0;

    /// <summary>Raised when the button is pressed.</summary>
    public event Action? Started;

    /// <summary>Raised when the button was held long enough.</summary>
    public event Action? Completed;

    /// <summary>Raised when the button was released too early.</summary>
    public event Action? Failed;

    private bool IsHeld => button.IsUsable && (button.TouchArea is { IsHeld: true, IsHovered: true } || IsHeldByKey);

    private bool IsHeldByKey => Game.Input is { Focus: { IsShown: true } focus } input && focus.Control == button
        && (input.IsHeld(Key.Space) || input.IsHeld(Key.Enter));

    protected override Vector2 Measure(float? width) =>
        label is null ? track.Size : new Vector2(Math.Max(ring.Picture!.Box.Width, label.PreferredWidth + 2 * TextPadding), ring.Picture.Box.Height);

    protected override void OnDisabled()
    {
        if (isSpent) return;
        elapsed = 0;
        isCounting = wasHeld = false;
        // The inner button may have been destroyed already, together with this element.
        if (button.IsAlive) Show(0, 1);
    }

    /// <summary>Uses real time, so that the button works while the game is paused.</summary>
    protected override void Update()
    {
        var delta = Game.Clock.RealDelta;
        if (isSpent)
        {
            Show(1, delta * 60);
            return;
        }
        var isHeld = IsHeld;
        if (isHeld && !wasHeld)
        {
            isCounting = true;
            Started.Raise();
        }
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
        isSpent = !ResetsOnEnd;
        elapsed = isSpent ? Timer : 0;
        isCounting = false;
        onCompleted.Raise();
        Completed.Raise();
    }

    private void Show(float progress, double frames)
    {
        ring.Filled = Approach(ring.Filled, progress, RingRemainder);
        label?.Colour = ring.Filled < 0.5f ? InterfaceColours.Cream : InterfaceColours.Ink;
        button.GameObject.Scale = new Vector2(Approach(button.GameObject.Scale.X, 1 + progress * ScaleOffset, ScaleRemainder));

        float Approach(float from, float to, double rest) => to + (from - to) * (float)Math.Pow(rest, frames);
    }
}
