namespace Pawnhollow;

/// <summary>What the boards of a scene share, and all that one sees of them.</summary>
public static class BoardServices
{
    public static void Install(Container services)
    {
        PieceServices.Install(services);
        services.Bind<Horizon>();
        services.Bind(new BoardTransitionFadeSystem());
    }
}
