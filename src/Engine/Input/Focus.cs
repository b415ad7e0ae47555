using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Which control has the keyboard, and how Tab and the arrows lead from one to the next. Enter and Space press it.</summary>
public sealed class Focus
{
    private readonly Game game;
    private Control? control;

    internal Focus(Game game) => this.game = game;

    /// <summary>The control that was touched last or reached with the keyboard.</summary>
    public Control? Control
    {
        get => control is { IsActive: true } ? control : null;
        set
        {
            if (value == control) return;
            var before = control;
            control = value;
            if (before is { IsAlive: true }) before.LoseFocus();
            // What has lost it may have taken it back.
            if (control == value) value?.TakeFocus();
        }
    }

    /// <summary>Whether the keyboard leads it, so that the child has to see where it is.</summary>
    public bool IsShown { get; private set; }

    /// <summary>Whether a control wants text, so that the system may show its keyboard.</summary>
    public bool WantsText => Control is { WantsText: true };

    internal void Touch(TouchArea? taker)
    {
        IsShown = false;
        Control = taker?.GameObject.Find<Control>();
    }

    internal void Type(string text) => (Control as TextField)?.Type(text);

    /// <summary>Gives a key to the text field that has the keyboard. What a text is written with never reaches the game.</summary>
    internal bool TakeForText(Key key) => Control is TextField { IsUsable: true } field && field.Take(key);

    /// <summary>
    /// Lets a key lead the keyboard to another control, or press the one that has it. False when the key means nothing here.
    /// </summary>
    internal bool Take(Key key)
    {
        var current = IsShown ? Control : null;
        switch (key)
        {
            // What lies behind a question that has just come is not pressed again.
            case Key.Enter or Key.PadEnter or Key.Space when current is not null && game.Input.HitTester.IsReachable(current):
                current.IsPressedByKey = true;
                return true;
            case Key.Tab:
                Step(game.Input.IsHeld(Key.LeftShift) || game.Input.IsHeld(Key.RightShift) ? -1 : 1);
                return true;
            case Key.Left or Key.Right when current?.Turn(key == Key.Left ? -1 : 1) == true:
                return true;
            case Key.Left or Key.Right or Key.Up or Key.Down when current is not null:
                Go(current, key switch
                {
                    Key.Left => -Vector2.UnitX,
                    Key.Right => Vector2.UnitX,
                    Key.Up => -Vector2.UnitY,
                    _ => Vector2.UnitY,
                });
                return true;
            case Key.Left or Key.Right or Key.Up or Key.Down:
                // The first arrow only shows where the keyboard is; the game may want the key too.
                Step(1);
                return false;
            default:
                return false;
        }
    }

    internal void Release(Key key, bool mayPress)
    {
        if (key is not (Key.Enter or Key.PadEnter or Key.Space) || control is not { IsPressedByKey: true } pressed) return;
        pressed.IsPressedByKey = false;
        if (mayPress && game.Input.HitTester.IsReachable(pressed)) pressed.Activate();
    }

    /// <summary>The controls that a finger could reach now, in the order in which they were written.</summary>
    private List<Control> Reachable() =>
        [.. game.Input.HitTester.Canvases.SelectMany(canvas => canvas.GameObject.AllBelow<Control>())
            .Where(one => one.IsUsable && one.IsSeen && game.Input.HitTester.IsReachable(one))];

    private void Step(int direction)
    {
        var all = Reachable();
        if (all.Count == 0) return;
        var at = Control is { } current ? all.IndexOf(current) : -1;
        // Where nothing has the keyboard yet, it begins with the thing to do now.
        if (at < 0) Show(all.Find(one => one is PrimaryButton) ?? all[direction > 0 ? 0 : ^1]);
        else Show(IsShown ? all[(at + direction + all.Count) % all.Count] : all[at]);
    }

    private void Go(Control from, Vector2 direction)
    {
        var start = from.ScreenPosition;
        var nearest = Reachable().Where(one => one != from).Select(one => (one, Way: one.ScreenPosition - start))
            .Where(pair => Vector2.Dot(pair.Way, direction) > 0.35f * pair.Way.Length())
            .OrderBy(pair => Vector2.Dot(pair.Way, direction) + 2 * MathF.Abs(pair.Way.X * direction.Y - pair.Way.Y * direction.X))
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
