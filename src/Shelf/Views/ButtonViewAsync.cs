namespace Pawnhollow.Shelf;

/// <summary>A view that is mainly a button. It stays as it was built until something shows or hides it.</summary>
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
