/*
 * Creates a part with constructor arguments from the app's services, then maps it.
 */
namespace Pawnhollow.LocalServices;

internal static class PartExtensions
{
    public static void MapPart<T>(this WebApplication app) where T : IPart => ActivatorUtilities.CreateInstance<T>(app.Services).Map(app);
}
