namespace Pawnhollow.Core;

public static class AnalyticsExtensions
{
    /// <summary>Sets several properties. Values other than int and bool are sent as text.</summary>
    public static void SetUserProperties(this IAnalytics analytics, IReadOnlyDictionary<string, object> properties)
    {
        foreach (var (name, value) in properties)
        {
            if (value is bool flag) analytics.SetUserProperty(name, flag);
            else if (value is int number) analytics.SetUserProperty(name, number);
            else analytics.SetUserProperty(name, FormattableString.Invariant($"{value}"));
        }
    }
}
