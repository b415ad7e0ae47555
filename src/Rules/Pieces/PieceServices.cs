namespace Pawnhollow.Rules;

/// <summary>The services that all pieces of a scene share.</summary>
public static class PieceServices
{
    public static void Install(Container services)
    {
        services.Bind<PlayerPieceSystem>();
        services.Bind<BoardPieceEnemySystem>();
    }
}
