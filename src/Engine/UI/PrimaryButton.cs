using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// The thing to do now: one on each screen, always the biggest control. It breathes when it was not touched for a while. Let
/// go, its petals fly off, and then it acts. While something loads it is a bud.
/// </summary>
public sealed class PrimaryButton : Control
{
    private const float UsualRing = 184;
    private const float HeadSize = 156;
    private const float Petals = 1.6f;
    private const double IdleTimeout = 4;
    private const double Breath = 1.2;
    private const double FlightTime = 0.35;
    private const double OpeningTime = 0.4;

    /// <summary>So long it stays a bud after it has acted: by then something covers it, or it is still needed.</summary>
    private const double RestTime = 1.5;

    /// <summary>While it waits, one petal opens after the other, so many seconds apart.</summary>
    private const double BetweenPetals = 0.25;

    private static readonly (string Picture, float Turn)[] PetalsInTurn =
        [("bloom-petal-a", 315), ("bloom-petal-b", 45), ("bloom-petal-c", 135), ("bloom-petal-b", 225)];

    /// <summary>What lies over each other while it is open and rests, and how high.</summary>
    private static readonly (string Picture, float Up)[] Open =
        [("bloom-rest-shadow", 0), ("bloom-rest-leaves", 0), ("bloom-rest-petals", 0), ("bloom-rest-lip", 0), ("bloom-rest-disc", 4), ("bloom-rest-sign", 4)];

    private readonly Action? connected;
    private Picture? whole;
    private float breath = 1;
    private float open = 1;
    private float flown;
    private bool isFlying;
    private double restedSince;
    private double breathed;
    private double budUntil;
    private double waitsSince;

    /// <param name="clicked">What it does for good.</param>
    /// <param name="ring">The width of its wooden ring, 124 to 224.</param>
    /// <param name="icon">The sign on it.</param>
    /// <param name="name">By which code and tests find it; otherwise its sign.</param>
    public PrimaryButton(Action? clicked = null, float ring = UsualRing, string icon = "play", string? name = null) : base(name ?? icon)
    {
        Icon = icon;
        this.Sized(ring, ring);
        connected = clicked;
    }

    public string Icon { get; set; }

    /// <summary>A round picture that fills its middle in place of a sign: whose flower it is.</summary>
    public string? Portrait { get; set; }

    /// <summary>Says with a small sign on its ring that a touch begins to play, where a face is in its middle.</summary>
    public bool HasBadge { get; init; }

    /// <summary>Not yet: it waits as a bud. It opens when there is no more reason to wait.</summary>
    public bool IsClosed
    {
        get => Locked;
        set => Locked = value;
    }

    /// <summary>Something takes its time: its petals open one by one, and then again from the first. It can't be used.</summary>
    public bool IsWaiting
    {
        get;
        init => field = Locked = value;
    }

    public event Action? Clicked;

    protected internal override SKRect DrawBounds
    {
        get
        {
            var box = Box;
            box.Inflate(box.Width * 0.6f, box.Height * 0.6f);
            return box;
        }
    }

    /// <summary>Takes away all that was added while playing. What the builder of the screen connected stays.</summary>
    public void RemoveAllClicked() => Clicked = null;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (IsLocked) open = 0;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        budUntil = 0;
        restedSince = waitsSince = Game.Clock.RealTime;
    }

    protected override void OnActivated()
    {
        if (!isFlying) _ = Run(FlyOff);
    }

    /// <summary>All of it can be touched, petals too.</summary>
    protected override void Resized() => Touches.Margin = Size.X * (Petals - 1) / 2;

    protected override void LateUpdate()
    {
        base.LateUpdate();
        var change = (float)(Game.Clock.RealDelta / OpeningTime);
        open = Math.Clamp(IsLocked || Game.Clock.RealTime < budUntil ? open - change : open + change, 0, 1);
        if (Touches.IsHeld || IsPressedByKey || isFlying || IsLocked) restedSince = Game.Clock.RealTime;
        if (Game.Clock.RealTime <= restedSince + IdleTimeout)
        {
            (breath, breathed) = (1, 0);
            return;
        }
        breathed += Game.Clock.RealDelta * Game.Clock.Ambient.Speed;
        if (Game.Display.IsAmbientFrame) breath = 1 + 0.025f * (1 - MathF.Cos((float)(breathed / Breath * 2 * Math.PI)));
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        canvas.Translate(box.MidX, box.MidY);
        canvas.Scale(box.Width / UsualRing);
        if (breath > 1 && Portrait is null && !HasBadge && Icon == "play")
        {
            // All of it grows together, and one picture is painted much faster than six.
            (whole ??= Game.Skin.Join(Open)).DrawGrown(canvas, breath, opacity);
            return;
        }
        canvas.Scale(breath);
        var spread = 1 + 0.05f * PressDepth;
        var bloom = open >= 1 ? 1 : Easing.BackOut(open, 0, 1, 1);
        Picture("bloom-rest-shadow", opacity, 0.8f + 0.2f * open);
        Picture("bloom-rest-leaves", opacity, (0.86f + 0.14f * bloom) * spread);
        if (flown > 0) DrawFlight(canvas, opacity);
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
        Game.Skin["bloom-badge"].Draw(canvas, SKRect.Create(-33, -33, 66, 70), opacity * open);

        void Picture(string name, float strength, float size = 1)
        {
            canvas.Save();
            canvas.Scale(size);
            Game.Skin[name].Draw(canvas, strength);
            canvas.Restore();
        }
    }

    private void DrawSign(SKCanvas canvas, float opacity) => Game.Skin.Sign(Icon)
        .Draw(canvas, SKRect.Create(-52, -52, 104, 104), opacity);

    private void DrawFlight(SKCanvas canvas, float opacity)
    {
        foreach (var (petal, turn) in PetalsInTurn)
        {
            canvas.Save();
            canvas.RotateDegrees(turn + 40 * flown);
            canvas.Translate(0, -170 * flown);
            canvas.Scale(1 - 0.4f * flown);
            Game.Skin[petal].Draw(canvas, opacity * (1 - flown * flown));
            canvas.Restore();
        }
    }

    private void DrawOpening(SKCanvas canvas, float opacity)
    {
        var opened = (Game.Clock.RealTime - waitsSince) / BetweenPetals % (PetalsInTurn.Length + 1);
        for (var i = 0; i < opened && i < PetalsInTurn.Length; i++)
        {
            canvas.Save();
            canvas.RotateDegrees(PetalsInTurn[i].Turn);
            canvas.Scale(Easing.BackOut((float)Math.Min(1, opened - i), 0, 1, 1));
            Game.Skin[PetalsInTurn[i].Picture].Draw(canvas, opacity);
            canvas.Restore();
        }
    }

    private async Task FlyOff()
    {
        isFlying = true;
        Game.Input.Sound("bloom");
        try
        {
            await RealTween(FlightTime, Ease.QuadOut, t => flown = t);
            // Another touch may have led elsewhere while the petals flew.
            if (!IsUsable || !Game.Input.HitTester.IsReachable(this)) return;
            connected.Raise();
            Clicked.Raise();
        }
        finally
        {
            // If it is still needed it blooms again, but not while what it started is only just coming.
            (isFlying, flown, open, budUntil) = (false, 0, 0, Game.Clock.RealTime + RestTime);
        }
    }
}
