namespace Pawnhollow.LocalServices;

/// <summary>Some of the services, which belong together.</summary>
internal interface IServiceModule
{
    void Map(IEndpointRouteBuilder routes);
}
