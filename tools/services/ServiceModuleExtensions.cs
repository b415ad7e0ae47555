/*
 * Creates a service module with constructor arguments from the app's services, then maps it.
 */
namespace Pawnhollow.LocalServices;

internal static class ServiceModuleExtensions
{
    public static void MapPart<T>(this WebApplication app) where T : IServiceModule => ActivatorUtilities.CreateInstance<T>(app.Services).Map(app);
}
