namespace Pawnhollow;

/// <summary>What the pieces of a scene with boards share.</summary>
public static class BoardServices
{
    public static void Install(Container services)
    {
        services.Bind<PlayerPieceSystem>();
        services.Bind<BoardPieceEnemySystem>();
        services.Bind<BoardManager>();
        services.Bind<Horizon>();
        services.Bind(new BoardTransitionFadeSystem());
    }
}
