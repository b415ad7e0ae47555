namespace Pawnhollow.Shelf;

/// <summary>Lets the picture on its object fill windows that are wider than 16 to 9, where it would otherwise leave edges bare.</summary>
public sealed class StretchImageOnWideScreens : Component
{
    [Self] private readonly Image image = null!;

    protected override void OnStarted()
    {
        Game.Display.Resized += Apply;
        Apply();
    }

    protected override void OnDestroyed() => Game.Display.Resized -= Apply;

    private void Apply()
    {
        var size = Game.Display.Size;
        var isWide = size.Width * 9 > size.Height * 16;
        image.KeepsShape = !isWide;
        if (isWide) image.Fill();
    }
}
