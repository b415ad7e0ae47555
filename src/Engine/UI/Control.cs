using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Something that answers to a touch and to the keyboard. Its looks are the pictures "NAME-rest", "-pressed", "-focused" and
/// "-locked" of the kit.
/// </summary>
public abstract class Control : Element
{
    private const double SinkTime = 0.05;
    private const double RiseTime = 0.12;

    /// <summary>However small it is drawn, this much can be touched.</summary>
    private const float SmallestTouch = 92;

    private float sunk;

    protected Control(string? name) : base(name)
    {
        Touches = new TouchArea();
        GameObject.Add(Touches);
        Touches.Pressed += _ =>
        {
            if (IsUsable) Game.Input.Sound("button");
        };
        Touches.Clicked += _ => Activate();
    }

    /// <summary>What fingers and mouse do with it.</summary>
    public TouchArea Touches { get; }

    /// <summary>Whether it can be used: awake, and neither it nor anything above it locked.</summary>
    public bool IsUsable => IsActive && !IsLocked;

    /// <summary>Stays pushed in, such as while the menu is open that it opened.</summary>
    public bool KeepPressed { get; set; }

    internal virtual bool WantsText => false;

    internal bool IsPressedByKey { get; set; }

    /// <summary>How far it has been pushed in, from 0 to 1.</summary>
    protected float PressDepth => sunk;

    protected bool IsFocusShown => Game.Input.Focus is { IsShown: true } focus && focus.Control == this;

    /// <summary>How it looks now.</summary>
    private protected ControlState State =>
        IsLocked ? ControlState.Locked : Touches.IsHeld ? ControlState.Pressed : IsFocusShown ? ControlState.Focused : ControlState.Rest;

    /// <summary>Uses it as a touch would. One that can't be used shakes its head, and the thing to do now nods.</summary>
    public void Activate()
    {
        if (!IsActive) return;
        if (IsUsable) OnActivated();
        else _ = Run(Refuse);
    }

    /// <summary>
    /// An arrow was pressed while it has the keyboard: -1 to the left, 1 to the right. False when that means nothing to it.
    /// </summary>
    internal virtual bool Turn(int direction) => false;

    internal virtual void TakeFocus()
    {
    }

    internal virtual void LoseFocus() => IsPressedByKey = false;

    /// <summary>What it does when it is touched and let go, or when Enter or Space is pressed.</summary>
    protected abstract void OnActivated();

    protected override void Resized()
    {
        var smaller = Math.Min(Size.X, Size.Y);
        Touches.Margin = Math.Max(0, (SmallestTouch - smaller) / 2);
    }

    /// <summary>It answers in real time, so that menus live while the game rests.</summary>
    protected override void LateUpdate()
    {
        var isDown = (Touches.IsHeld && Touches.IsHovered || IsPressedByKey || KeepPressed) && IsUsable;
        var change = Game.Clock.RealDelta / (isDown ? SinkTime : RiseTime);
        sunk = (float)Math.Clamp(isDown ? sunk + change : sunk - change, 0, 1);
    }

    /// <summary>Draws its ground in the state in which it is.</summary>
    protected void DrawGround(SKCanvas canvas, SKRect box, string look, float opacity)
    {
        var uiSkin = Game.Skin;
        if (IsLocked)
        {
            uiSkin.Get(look, ControlState.Locked).Draw(canvas, box, opacity);
            return;
        }
        var pressed = uiSkin.Find(look, ControlState.Pressed);
        if (pressed is null || sunk < 1 || opacity < 1)
            uiSkin.Get(look, IsFocusShown ? ControlState.Focused : ControlState.Rest).Draw(canvas, box, opacity);
        if (sunk > 0) pressed?.Draw(canvas, box, opacity * sunk);
    }

    private async Task Refuse()
    {
        Game.Input.Sound("locked");
        await this.Shake();
        var flowers = Game.Input.HitTester.Canvases.SelectMany(canvas => canvas.GameObject.AllBelow<PrimaryButton>());
        // It may go in the middle of its hop.
        if (flowers.FirstOrDefault(primaryButton => primaryButton.IsUsable && primaryButton.IsSeen) is { } now) await now.Hop(8, 0.4).Completed();
    }
}
