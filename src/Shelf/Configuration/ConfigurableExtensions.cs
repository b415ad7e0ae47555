namespace Pawnhollow.Shelf;

public static class ConfigurableExtensions
{
    /// <summary>Returns the settings of all configurable components of the object.</summary>
    public static IEnumerable<IConfig> GetConfigs(this GameObject gameObject) => gameObject.All<IConfigurable>().Select(one => one.Config);
}
