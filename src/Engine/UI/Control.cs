using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Base class of controls for touch and keyboard. The skin has its pictures "NAME-rest", "-pressed", "-focused" and "-locked".
/// </summary>
public abstract class Control : Element
{
    private const double SinkTime = 0.05;
    private const double RiseTime = 0.12;

    /// <summary>Minimum size of the touch area, in canvas units, however small the control is drawn.</summary>
    private const float SmallestTouch = 92;

    private float sunk;

    protected Control(string? name) : base(name)
    {
        TouchArea = new TouchArea();
        GameObject.Add(TouchArea);
        TouchArea.Pressed += _ =>
        {
            if (IsUsable) Game.Input.RequestSound("button");
        };
        TouchArea.Clicked += _ => Activate();
    }

    /// <summary>Receives the touches of the control. It can be larger than the picture, so that small controls are easy to hit.</summary>
    public TouchArea TouchArea { get; }

    /// <summary>Whether the control is active and neither it nor a parent is locked.</summary>
    public bool IsUsable => IsActive && !IsLocked;

    /// <summary>Draws the control as pressed, such as while the menu that it opened is visible.</summary>
    public bool KeepPressed { get; set; }

    /// <summary>
    /// Whether this is what the user most likely wants to press on its screen. The keyboard focus starts here, and the control hops as a
    /// hint after a tap on a locked one.
    /// </summary>
    public bool IsPrimary { get; set; }

    /// <summary>
    /// Whether Enter moves the keyboard focus here unless a reachable control is highlighted, as with the golden answer of a question.
    /// </summary>
    public bool IsDefault { get; set; }

    /// <summary>Whether this is the primary control, and nothing covers it.</summary>
    public virtual bool IsInviting => IsPrimary && IsUsable && IsReachable;

    internal virtual bool WantsText => false;

    protected internal bool IsPressedByKey { get; internal set; }

    /// <summary>Progress of the press animation, 0 to 1.</summary>
    protected float PressDepth => sunk;

    /// <summary>Whether the control can be touched now, because nothing covers it.</summary>
    protected bool IsReachable => Game.Input.HitTester.IsReachable(this);

    protected bool IsFocusShown => Game.Input.Focus is { IsShown: true } focus && focus.Control == this;

    private protected ControlState State =>
        IsLocked ? ControlState.Locked : TouchArea.IsHeld ? ControlState.Pressed : IsFocusShown ? ControlState.Focused : ControlState.Rest;

    /// <summary>Acts like a click. A locked control shakes, and the primary control of the screen hops as a hint.</summary>
    public void Activate()
    {
        if (!IsActive) return;
        if (IsUsable) OnActivated();
        else _ = Run(ShowLocked);
    }

    /// <summary>Handles an arrow key while focused: -1 for left, 1 for right. Returns false if the control has no use for it.</summary>
    internal virtual bool Turn(int direction) => false;

    internal virtual void TakeFocus()
    {
    }

    internal virtual void LoseFocus() => IsPressedByKey = false;

    /// <summary>Called on a click, and when Enter or Space is released.</summary>
    protected abstract void OnActivated();

    protected override void Resized()
    {
        var smaller = Math.Min(Size.X, Size.Y);
        TouchArea.Margin = Math.Max(0, (SmallestTouch - smaller) / 2);
    }

    /// <summary>Animates in real time, so that menus also respond while the game is paused.</summary>
    protected override void LateUpdate()
    {
        var isDown = (TouchArea.IsHeld && TouchArea.IsHovered || IsPressedByKey || KeepPressed) && IsUsable;
        var change = Game.Clock.RealDelta / (isDown ? SinkTime : RiseTime);
        sunk = (float)Math.Clamp(isDown ? sunk + change : sunk - change, 0, 1);
    }

    /// <summary>Draws the background for the current state.</summary>
    protected void DrawBackground(SKCanvas canvas, SKRect box, string look, float opacity)
    {
        var theme = Game.Theme;
        if (IsLocked)
        {
            theme.Get(look, ControlState.Locked).Draw(canvas, box, opacity);
            return;
        }
        var pressed = theme.Find(look, ControlState.Pressed);
        if (pressed is null || sunk < 1 || opacity < 1)
            theme.Get(look, IsFocusShown ? ControlState.Focused : ControlState.Rest).Draw(canvas, box, opacity);
        if (sunk > 0) pressed?.Draw(canvas, box, opacity * sunk);
        // A control that stays pressed hides its focused picture.
        if (KeepPressed || theme.Find(look, ControlState.Focused) is null) DrawFocusFrame(canvas, box, opacity);
    }

    /// <summary>Draws a frame around the focused control. For controls without a picture of that state.</summary>
    protected void DrawFocusFrame(SKCanvas canvas, SKRect box, float opacity)
    {
        if (IsFocusShown) Game.Theme["focus-frame"].Draw(canvas, box, opacity);
    }

    private async Task ShowLocked()
    {
        Game.Input.RequestSound("locked");
        await this.Shake();
        var controls = Game.Input.HitTester.Canvases.SelectMany(canvas => canvas.GameObject.AllBelow<Control>());
        // The primary control may be destroyed during its hop.
        if (controls.FirstOrDefault(one => one is { IsPrimary: true, IsUsable: true, IsVisible: true }) is { } primary) await primary.Hop(8, 0.4).Completed();
    }
}
