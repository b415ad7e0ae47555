using System.Collections.Specialized;
using System.Web;

namespace Pawnhollow.Shelf;

public static class QueryExtensions
{
    /// <summary>With it go all whose names begin like this.</summary>
    private const string ViewState = "__VIEWSTATE";

    /// <summary>The words as they stand in an address, in their order. One that has several values stands there with each of them.</summary>
    /// <param name="query">As <see cref="HttpUtility.ParseQueryString(string)"/> reads it.</param>
    /// <param name="urlEncoded">Whether letters that mean something in an address are written so that they don't.</param>
    /// <param name="excludeKeys">The names of the words that are left out.</param>
    public static string ToText(this NameValueCollection query, bool urlEncoded = true, params IReadOnlyCollection<string> excludeKeys)
    {
        return string.Join('&', query.AllKeys.Where(key => key is null || !IsExcluded(key))
            .SelectMany(key => (query.GetValues(key) ?? [""]).Select(value => key is null ? Encode(value) : $"{Encode(key)}={Encode(value)}")));

        bool IsExcluded(string key) =>
            excludeKeys.Contains(key) || (excludeKeys.Contains(ViewState) && key.StartsWith(ViewState, StringComparison.Ordinal));

        string Encode(string text) => urlEncoded ? HttpUtility.UrlEncode(text) : text;
    }
}
