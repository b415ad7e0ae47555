namespace Pawnhollow.Shelf;

/// <summary>Stretches the image on its object in windows wider than 16:9, where it would otherwise leave the sides empty.</summary>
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
