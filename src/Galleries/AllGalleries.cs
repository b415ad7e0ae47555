namespace Pawnhollow.Galleries;

/// <summary>Developer scenes that show single features, opened with <c>--scene=PieceGallery</c>. Players can't reach them.</summary>
public static class AllGalleries
{
    public static void Install(Game game)
    {
        game.Content.AddScenes(typeof(AllGalleries).Assembly);
        game.Services.Bind<FamilyTrial>();
        new TransitionInstaller("fade").Install(game.Services);
    }
}
