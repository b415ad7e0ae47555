using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Keyboard focus and navigation. Tab and the arrow keys move the focus; Enter and Space press the focused control.</summary>
public sealed class Focus
{
    private readonly Game game;
    private Control? control;

    internal Focus(Game game) => this.game = game;

    /// <summary>The focused control: the last one touched or reached with the keyboard.</summary>
    public Control? Control
    {
        get => control is { IsActive: true } ? control : null;
        set
        {
            if (value == control) return;
            var before = control;
            control = value;
            if (before is { IsAlive: true }) before.LoseFocus();
            // The control that lost the focus may have taken it back in its handler.
            if (control == value) value?.TakeFocus();
        }
    }

    /// <summary>Whether to highlight the focused control, because the user navigates with the keyboard.</summary>
    public bool IsShown { get; private set; }

    /// <summary>Whether a text field has the focus, so that the system can show its on-screen keyboard.</summary>
    public bool WantsText => Control is { WantsText: true };

    /// <summary>The focused text field, or null while a dialog covers it: keys and text are meant for the dialog then.</summary>
    private TextField? TextField => Control is TextField entry
        && (game.Input.HitTester.FindElement(entry.ScreenPosition) is not { } front || front.Canvas == entry.Canvas) ? entry : null;

    internal void Touch(TouchArea? receiver)
    {
        IsShown = false;
        var touched = receiver?.GameObject.Find<Control>();
        // A locked control can't use the keyboard, so a text field keeps it.
        if (touched is not { IsLocked: true }) Control = touched;
    }

    internal void Type(string text) => TextField?.Type(text);

    /// <summary>Passes a key to the focused text field. Returns true if the field has used it; the game must then ignore it.</summary>
    internal bool TakeForText(Key key) => TextField is { IsUsable: true } field && field.Take(key);

    /// <summary>Moves the focus by Tab and the arrow keys. Presses the focused control by Enter and Space.</summary>
    internal void Press(Key key)
    {
        var current = IsShown ? Control : null;
        switch (key)
        {
            // Ignore the repeats of a held key. They would press the control that has only just got the focus.
            case Key.Enter or Key.PadEnter or Key.Space when !game.Input.WasPressed(key):
                break;
            // Don't press a control that a dialog has just covered.
            case Key.Enter or Key.PadEnter or Key.Space when current is not null && game.Input.HitTester.IsReachable(current):
                current.IsPressedByKey = true;
                break;
            case Key.Enter or Key.PadEnter when Reachable().Find(one => one.IsDefault) is { } answer:
                // Only show which answer it is, so that the next Enter presses it.
                Show(answer);
                break;
            case Key.Enter or Key.PadEnter when IsShown:
                // A sheet without a default answer covers the focused control. Go on there, as with Tab.
                Step(1);
                break;
            case Key.Tab:
                Step(game.Input.IsHeld(Key.LeftShift) || game.Input.IsHeld(Key.RightShift) ? -1 : 1);
                break;
            case Key.Left or Key.Right when current?.Turn(key == Key.Left ? -1 : 1) == true:
                break;
            case Key.Left or Key.Right or Key.Up or Key.Down when current is not null:
                Go(current, key switch
                {
                    Key.Left => -Vector2.UnitX,
                    Key.Right => Vector2.UnitX,
                    Key.Up => -Vector2.UnitY,
                    _ => Vector2.UnitY,
                });
                break;
            case Key.Left or Key.Right or Key.Up or Key.Down:
                // The first arrow key only highlights the focused control.
                Step(1);
                break;
        }
    }

    internal void Release(Key key, bool mayPress)
    {
        if (key is not (Key.Enter or Key.PadEnter or Key.Space) || control is not { IsPressedByKey: true } pressed) return;
        pressed.IsPressedByKey = false;
        if (mayPress && game.Input.HitTester.IsReachable(pressed)) pressed.Activate();
    }

    /// <summary>Returns the controls that can be touched now, in tree order.</summary>
    private List<Control> Reachable() =>
        [.. game.Input.HitTester.Canvases.SelectMany(canvas => canvas.GameObject.AllBelow<Control>())
            .Where(one => one.IsUsable && one.IsVisible && game.Input.HitTester.IsReachable(one))];

    private void Step(int direction)
    {
        var all = Reachable();
        if (all.Count == 0) return;
        var at = Control is { } current ? all.IndexOf(current) : -1;
        // Without a focused control, start with the primary one.
        if (at < 0) Show(all.Find(one => one.IsPrimary) ?? all[direction > 0 ? 0 : ^1]);
        // The first Tab only highlights the control, but the caret of a text field is visible already.
        else Show(IsShown || WantsText ? all[(at + direction + all.Count) % all.Count] : all[at]);
    }

    private void Go(Control from, Vector2 direction)
    {
        var start = from.ScreenPosition;
        var nearest = Reachable().Where(one => one != from).Select(one => (one, Offset: one.ScreenPosition - start))
            .Where(pair => Vector2.Dot(pair.Offset, direction) > 0.35f * pair.Offset.Length())
            .OrderBy(pair => Vector2.Dot(pair.Offset, direction) + 2 * MathF.Abs(pair.Offset.X * direction.Y - pair.Offset.Y * direction.X))
            .Select(pair => pair.one).FirstOrDefault();
        if (nearest is not null) Show(nearest);
    }

    private void Show(Control next)
    {
        IsShown = true;
        Control = next;
        next.GameObject.Parent?.FindAbove<ScrollArea>()?.Show(next);
    }
}
