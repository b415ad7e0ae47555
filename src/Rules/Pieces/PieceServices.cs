namespace Pawnhollow.Rules;

/// <summary>Binds the registries of a scene's pieces: one for the player's piece, one for the enemies.</summary>
public static class PieceServices
{
    public static void Install(Container services)
    {
        services.Bind<PlayerPieceSystem>();
        services.Bind<BoardPieceEnemySystem>();
    }
}
