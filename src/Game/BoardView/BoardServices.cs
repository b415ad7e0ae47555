namespace Pawnhollow;

/// <summary>Binds the services that all boards of a scene share.</summary>
public static class BoardServices
{
    public static void Install(Container services)
    {
        services.Bind<PlayerPieceSystem>();
        services.Bind<BoardPieceEnemySystem>();
        services.Bind<Horizon>();
        services.Bind(new BoardTransitionFadeSystem());
    }
}
