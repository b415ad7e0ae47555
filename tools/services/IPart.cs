namespace Pawnhollow.LocalServices;

/// <summary>Some of the services, which belong together.</summary>
internal interface IPart
{
    void Map(IEndpointRouteBuilder routes);
}
