namespace Pawnhollow.Shelf;

/// <summary>Lets a view come and go with each touch of the button on the same object.</summary>
public sealed class ViewLauncher(View view) : Component
{
    [Self] private readonly Button button = null!;

    protected override void Started() => button.Clicked += Switch;

    protected override void Destroyed() => button.Clicked -= Switch;

    private void Switch() => view.Alive()?.SetVisible(!view.Visible);
}
