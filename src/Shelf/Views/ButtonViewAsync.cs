namespace Pawnhollow.Shelf;

/// <summary>A view that consists of a button. It keeps its built appearance until it is first shown or hidden.</summary>
public class ButtonViewAsync : ViewAsync
{
    private readonly Button button;

    public ButtonViewAsync(Button button)
    {
        this.button = button;
        InitializeOnAwake = false;
    }

    public event Action? Clicked;

    protected override void OnCreated()
    {
        base.OnCreated();
        button.Clicked += OnClick;
    }

    protected override void OnDestroyed() => button.Clicked -= OnClick;

    protected virtual void OnClick() => Clicked.Raise();
}
