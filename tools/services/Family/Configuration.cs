namespace Pawnhollow.LocalServices;

/// <summary>What can be changed in the games of the family without a new release.</summary>
internal sealed class Configuration(Switches switches) : IPart
{
    public void Map(IEndpointRouteBuilder routes) => routes.MapGet("configuration", async context =>
    {
        var request = context.Request;
        await ConfigurationAnswers.All[switches.Configuration](context.Response, $"{request.Scheme}://{request.Host}/files/");
    });
}
