namespace Pawnhollow.Engine;

/// <summary>Which control has the keyboard, and how Tab and the arrows lead from one to the next.</summary>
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
            control?.TakeFocus();
        }
    }

    /// <summary>Whether the keyboard leads it, so that the child has to see where it is.</summary>
    public bool IsShown { get; private set; }

    /// <summary>Whether somebody wants text, so that the system may show its keyboard.</summary>
    public bool WantsText => Control is { WantsText: true };

    internal void Touch(TouchArea? taker)
    {
        IsShown = false;
        Control = taker?.Thing.Find<Control>();
    }

    internal bool Take(Key key, bool again) => false;

    internal void Type(string text)
    {
    }
}
