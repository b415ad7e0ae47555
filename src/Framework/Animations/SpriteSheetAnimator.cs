namespace Pawnhollow.Framework;

/// <summary>Shows pictures one after the other in an image. One sheet at a time: the next one ends the one before.</summary>
public sealed class SpriteSheetAnimator : StateAnimator<SpriteSheet>
{
    [Self] private readonly Image image = null!;

    private Routine? running;

    /// <summary>Begins it, without waiting for its end.</summary>
    public override void SetState(SpriteSheet state)
    {
        running?.Stop();
        if (IsActive) running = Run(() => Show(state, default));
    }

    protected override Task Apply(SpriteSheet state, bool atOnce, CancellationToken token)
    {
        running?.Stop();
        return Show(state, token);
    }

    private async Task Show(SpriteSheet sheet, CancellationToken token)
    {
        do
        {
            foreach (var one in sheet.Images)
            {
                image.Picture = Game.Content.Get<Picture>(one.Picture);
                image.Tint = one.Colour;
                await RealSeconds(one.Duration, token);
            }
            if (sheet.Images.Length == 0) await Frame(token);
        }
        while (sheet.Looping);
    }
}
