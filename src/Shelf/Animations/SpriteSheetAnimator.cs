namespace Pawnhollow.Shelf;

/// <summary>Plays sprite sheets in an image. Starting one stops the previous one.</summary>
public sealed class SpriteSheetAnimator : StateAnimator<SpriteSheet>
{
    [Self] private readonly Image image = null!;

    private SpriteSheet? chosen;
    private Routine? running;

    /// <summary>Starts a sheet without waiting for its end. A looping sheet also restarts whenever this component is enabled.</summary>
    public override void SetState(SpriteSheet state)
    {
        running?.Stop();
        chosen = state;
        if (IsActive) running = Run(() => Show(state, default));
    }

    protected override void OnEnabled()
    {
        if (chosen is { Looping: true }) SetState(chosen);
    }

    protected override Task Apply(SpriteSheet state, bool atOnce, CancellationToken token)
    {
        running?.Stop();
        chosen = null;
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
