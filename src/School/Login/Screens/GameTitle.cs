namespace Pawnhollow.School;

/// <summary>Shows the title of the game on its image.</summary>
public sealed class GameTitle : Component
{
    [Self] private readonly Image image = null!;
    [Inject] private readonly MainMenuSettings settings = null!;

    protected override void OnCreated() => image.Picture = Game.Theme[settings.Title];
}
