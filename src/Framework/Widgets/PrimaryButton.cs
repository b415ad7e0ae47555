using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>
/// The primary button of a screen, drawn as a flower and larger than all other controls. Pulses after 4 s without a touch. On release it
/// plays its animation, then raises <see cref="Clicked"/>. Shown closed while it is locked.
/// </summary>
public sealed class PrimaryButton : Control
{
    private const float DefaultRingSize = 184;
    private const float HeadSize = 156;
    private const float Petals = 1.6f;
    private const double IdleTimeout = 4;
    private const double PulseTime = 1.2;
    private const double FlightTime = 0.35;
    private const double OpeningTime = 0.4;

    /// <summary>
    /// Seconds for which the button stays closed after a click. By then another screen covers it, or it is still needed and opens again.
    /// </summary>
    private const double ReopenDelay = 1.5;

    /// <summary>Seconds between two petals in the loading animation.</summary>
    private const double BetweenPetals = 0.25;

    private static readonly (string Picture, float Turn)[] PetalsInTurn =
        [("bloom-petal-a", 315), ("bloom-petal-b", 45), ("bloom-petal-c", 135), ("bloom-petal-b", 225)];

    /// <summary>Layers of the open button at rest, with their vertical offset.</summary>
    private static readonly (string Picture, float Up)[] Open =
        [("bloom-rest-shadow", 0), ("bloom-rest-leaves", 0), ("bloom-rest-petals", 0), ("bloom-rest-lip", 0), ("bloom-rest-disc", 4), ("bloom-rest-sign", 4)];

    private readonly Action? action;
    private Picture? whole;
    private float pulse = 1;
    private float open = 1;
    private float flight;
    private double idleSince;
    private double pulseTime;
    private double closedUntil;
    private double loadingSince;

    /// <param name="clicked">Called on every click; <see cref="RemoveAllClicked"/> does not remove it.</param>
    /// <param name="ring">Diameter of the wooden ring.</param>
    /// <param name="icon">Name of the icon.</param>
    /// <param name="name">Object name, for code and tests; by default the icon's name.</param>
    public PrimaryButton(Action? clicked = null, float ring = DefaultRingSize, string icon = "play", string? name = null) : base(name ?? icon)
    {
        Icon = icon;
        this.Sized(ring, ring);
        IsPrimary = true;
        action = clicked;
    }

    public string Icon { get; set; }

    /// <summary>Name of a round picture shown in place of the icon, such as the avatar of a profile.</summary>
    public string? Portrait { get; set; }

    /// <summary>Shows a small play badge on the ring, for buttons with a portrait in place of the play icon.</summary>
    public bool HasBadge { get; init; }

    /// <summary>Disables the button and shows the loading animation: the petals open one by one, again and again.</summary>
    public bool IsWaiting
    {
        get;
        init => field = Locked = value;
    }

    /// <summary>Whether the button was clicked, but its animation delays <see cref="Clicked"/>.</summary>
    public bool IsFlying { get; private set; }

    /// <summary>Whether the button is pulsing and nothing covers it.</summary>
    public override bool IsInviting => Game.Clock.RealTime > idleSince + IdleTimeout && IsReachable;

    public event Action? Clicked;

    protected override bool IsRecordable => true;

    protected override SKRect DrawBounds
    {
        get
        {
            var box = base.DrawBounds;
            box.Inflate(box.Width * 0.6f, box.Height * 0.6f);
            return box;
        }
    }

    /// <summary>Removes the handlers added to <see cref="Clicked"/>. The action passed to the constructor stays.</summary>
    public void RemoveAllClicked() => Clicked = null;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (IsLocked) open = 0;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        closedUntil = 0;
        idleSince = loadingSince = Game.Clock.RealTime;
    }

    protected override void OnActivated()
    {
        if (!IsFlying) _ = Run(FlyOff);
    }

    /// <summary>Extends the touch area to the petals.</summary>
    protected override void Resized() => TouchArea.Margin = Size.X * (Petals - 1) / 2;

    protected override void LateUpdate()
    {
        base.LateUpdate();
        var change = (float)(Game.Clock.RealDelta / OpeningTime);
        open = Math.Clamp(IsLocked || Game.Clock.RealTime < closedUntil ? open - change : open + change, 0, 1);
        if (TouchArea.IsHeld || IsPressedByKey || IsFlying || IsLocked || !IsPrimary) idleSince = Game.Clock.RealTime;
        if (Game.Clock.RealTime <= idleSince + IdleTimeout)
        {
            (pulse, pulseTime) = (1, 0);
            return;
        }
        pulseTime += Game.Clock.RealDelta * Game.Clock.Ambient.Speed;
        if (Game.Display.IsAmbientFrame) pulse = 1 + 0.025f * (1 - MathF.Cos((float)(pulseTime / PulseTime * 2 * Math.PI)));
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        canvas.Save();
        DrawFlower(canvas, box, opacity);
        canvas.Restore();
        DrawFocusFrame(canvas, box, opacity);
    }

    private void DrawFlower(SKCanvas canvas, SKRect box, float opacity)
    {
        canvas.Translate(box.MidX, box.MidY);
        canvas.Scale(box.Width / DefaultRingSize);
        if (pulse > 1 && Portrait is null && !HasBadge && Icon == "play")
        {
            // All layers scale together, so draw one combined picture: much faster than six.
            (whole ??= Game.Theme.Combine(Open)).DrawEnlarged(canvas, pulse, opacity);
            return;
        }
        canvas.Scale(pulse);
        var spread = 1 + 0.05f * PressDepth;
        var bloom = open >= 1 ? 1 : Easing.BackOut(open, 0, 1, 1);
        Picture("bloom-rest-shadow", opacity, 0.8f + 0.2f * open);
        Picture("bloom-rest-leaves", opacity, (0.86f + 0.14f * bloom) * spread);
        if (flight > 0) DrawFlight(canvas, opacity);
        else if (IsWaiting) DrawOpening(canvas, opacity);
        else if (bloom > 0) Picture("bloom-rest-petals", opacity, bloom * spread);
        Picture("bloom-rest-lip", opacity);
        canvas.Translate(0, -4 + 6 * PressDepth);
        if (open < 1) Picture("bloom-shut-disc", opacity);
        if (open <= 0) return;
        Picture("bloom-rest-disc", opacity * open);
        if (Portrait is not null)
            Game.Content.Get<Picture>(Portrait).Draw(canvas, SKRect.Create(-HeadSize / 2, -HeadSize / 2, HeadSize, HeadSize), opacity * open);
        else if (Icon == "play") Picture("bloom-rest-sign", opacity * open);
        else DrawSign(canvas, opacity * open);
        if (!HasBadge) return;
        canvas.Translate(66, 62);
        Game.Theme["bloom-badge"].Draw(canvas, SKRect.Create(-33, -33, 66, 70), opacity * open);

        void Picture(string name, float strength, float size = 1)
        {
            canvas.Save();
            canvas.Scale(size);
            Game.Theme[name].Draw(canvas, strength);
            canvas.Restore();
        }
    }

    private void DrawSign(SKCanvas canvas, float opacity) => Game.Theme.GetIcon(Icon)
        .Draw(canvas, SKRect.Create(-52, -52, 104, 104), opacity);

    private void DrawFlight(SKCanvas canvas, float opacity)
    {
        foreach (var (petal, turn) in PetalsInTurn)
        {
            canvas.Save();
            canvas.RotateDegrees(turn + 40 * flight);
            canvas.Translate(0, -170 * flight);
            canvas.Scale(1 - 0.4f * flight);
            Game.Theme[petal].Draw(canvas, opacity * (1 - flight * flight));
            canvas.Restore();
        }
    }

    private void DrawOpening(SKCanvas canvas, float opacity)
    {
        var opened = (Game.Clock.RealTime - loadingSince) / BetweenPetals % (PetalsInTurn.Length + 1);
        for (var i = 0; i < opened && i < PetalsInTurn.Length; i++)
        {
            canvas.Save();
            canvas.RotateDegrees(PetalsInTurn[i].Turn);
            canvas.Scale(Easing.BackOut((float)Math.Min(1, opened - i), 0, 1, 1));
            Game.Theme[PetalsInTurn[i].Picture].Draw(canvas, opacity);
            canvas.Restore();
        }
    }

    private async Task FlyOff()
    {
        IsFlying = true;
        Game.Input.RequestSound("bloom");
        try
        {
            await RealTween(FlightTime, Ease.QuadOut, t => flight = t);
            // Another touch may have opened a different screen during the animation.
            if (!IsUsable || !IsReachable) return;
            action.Raise();
            Clicked.Raise();
        }
        finally
        {
            // Stay closed while the screen that was requested is loading. If the button is still needed then, it opens again.
            (IsFlying, flight, open, closedUntil) = (false, 0, 0, Game.Clock.RealTime + ReopenDelay);
        }
    }
}
