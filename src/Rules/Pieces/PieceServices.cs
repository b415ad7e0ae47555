namespace Pawnhollow.Rules;

/// <summary>Binds the services that the pieces of a scene need.</summary>
public static class PieceServices
{
    public static void Install(Container services) => services.Bind<PlayerPieceSystem>();
}
