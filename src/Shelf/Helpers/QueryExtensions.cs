using System.Collections.Specialized;
using System.Web;

namespace Pawnhollow.Shelf;

public static class QueryExtensions
{
    /// <summary>Excluding this key excludes all keys that start with it.</summary>
    private const string ViewState = "__VIEWSTATE";

    /// <summary>Formats the query string with the keys in their original order. A key with several values is repeated for each.</summary>
    /// <param name="query">A query as returned by <see cref="HttpUtility.ParseQueryString(string)"/>.</param>
    /// <param name="urlEncoded">Whether to URL-encode keys and values.</param>
    /// <param name="excludeKeys">Keys to leave out.</param>
    public static string ToText(this NameValueCollection query, bool urlEncoded = true, params IReadOnlyCollection<string> excludeKeys)
    {
        return string.Join('&', query.AllKeys.Where(key => key is null || !IsExcluded(key))
            .SelectMany(key => (query.GetValues(key) ?? [""]).Select(value => key is null ? Encode(value) : $"{Encode(key)}={Encode(value)}")));

        bool IsExcluded(string key) =>
            excludeKeys.Contains(key) || (excludeKeys.Contains(ViewState) && key.StartsWith(ViewState, StringComparison.Ordinal));

        string Encode(string text) => urlEncoded ? HttpUtility.UrlEncode(text) : text;
    }
}
