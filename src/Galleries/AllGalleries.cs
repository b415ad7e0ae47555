using Pawnhollow.Engine;

namespace Pawnhollow.Galleries;

/// <summary>Scenes in which those who make the game look at single things: <c>--scene=PieceGallery</c>. No child comes here.</summary>
public static class AllGalleries
{
    public static void Install(Game game)
    {
        game.Content.AddScenes(typeof(AllGalleries).Assembly);
        game.Services.Bind<FamilyTrial>();
    }
}
