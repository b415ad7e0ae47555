namespace Pawnhollow.LocalServices;

/// <summary>A group of related endpoints.</summary>
internal interface IServiceModule
{
    void Map(IEndpointRouteBuilder routes);
}
