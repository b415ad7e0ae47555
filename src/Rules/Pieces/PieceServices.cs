namespace Pawnhollow.Rules;

/// <summary>What the pieces of a scene with boards share.</summary>
public static class PieceServices
{
    public static void Install(Container services)
    {
        services.Bind<PlayerPieceSystem>();
        services.Bind<BoardPieceEnemySystem>();
    }
}
