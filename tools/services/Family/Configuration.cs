namespace Pawnhollow.LocalServices;

/// <summary>What can be changed in the games of the family without a new release.</summary>
internal sealed class Configuration(FaultInjection faultInjection) : IServiceModule
{
    public void Map(IEndpointRouteBuilder routes) => routes.MapGet("configuration", async context =>
    {
        var request = context.Request;
        await ConfigurationAnswers.All[faultInjection.Configuration](context.Response, $"{request.Scheme}://{request.Host}/files/");
    });
}
