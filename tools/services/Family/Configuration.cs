namespace Pawnhollow.LocalServices;

/// <summary>Serves the remote configuration of the family games, which changes them without a new release.</summary>
internal sealed class Configuration(FaultInjection faultInjection) : IServiceModule
{
    public void Map(IEndpointRouteBuilder routes) => routes.MapGet("configuration", async context =>
    {
        var request = context.Request;
        await ConfigurationAnswers.All[faultInjection.Configuration](context.Response, $"{request.Scheme}://{request.Host}/files/");
    });
}
