namespace Pawnhollow.Shelf;

public static class ConfigurableExtensions
{
    /// <summary>The settings of each component of the object that has some.</summary>
    public static IEnumerable<IConfig> GetConfigs(this GameObject gameObject) => gameObject.All<IConfigurable>().Select(one => one.Config);
}
