namespace Pawnhollow;

/// <summary>Binds the services that all boards of a scene share.</summary>
public static class BoardServices
{
    public static void Install(Container services)
    {
        PieceServices.Install(services);
        services.Bind<Horizon>();
        services.Bind(new BoardTransitionFadeSystem());
    }
}
