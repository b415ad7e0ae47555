using Newtonsoft.Json.Linq;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>
/// Finds mistakes in the file of service addresses that are valid JSON, such as a misspelt name. Without this check, they would switch off
/// a service unnoticed.
/// </summary>
internal static class ServiceAddressesValidator
{
    /// <summary>Members whose texts are no web addresses.</summary>
    private static readonly string[] OtherTexts =
    [
        "additionalAuthorizationParameters", "analyticsKey", "analyticsTestKey", "audience", "clientId", "clientSecret", "customUriScheme", "domain",
        "domainFormat", "environment", "loginMode", "redirectPath", "redirectUri", "scope", "support",
    ];

    /// <summary>Describes the first mistake with its place and what was expected. Returns null if there is none.</summary>
    /// <param name="file">The content of the file.</param>
    /// <param name="addresses">The same after reading.</param>
    public static string? FindMistake(JObject file, ServiceAddresses addresses)
    {
        return FindUnknownName(file, Write(new ServiceAddresses()))
            ?? Write(addresses).Descendants().OfType<JValue>().Select(FindWrongAddress).FirstOrDefault(mistake => mistake is not null)
            ?? FindWrongRedirect("school", addresses.School.Login) ?? FindWrongRedirect("family", addresses.Family.Login)
            ?? addresses.School.TeacherCodes.Where(code => code is < 1 or > 99999)
                .Select(code => $"school.teacherCodes contains {code}, but a code has one to five digits.").FirstOrDefault()
            ?? FindWrongChoice("school.loginMode", addresses.School.LoginMode, LoginAccessMode.All.Select(mode => mode.Name))
            ?? FindMissingAddress(addresses.School)
            ?? FindWrongChoice("school.storageVersion", $"{addresses.School.StorageVersion}", ["1", "2"])
            ?? FindWrongChoice("family.environment", addresses.Family.Environment, Enum.GetNames<BackendEnvironment>().Select(name => name.ToLowerInvariant()));
    }

    private static JObject Write(ServiceAddresses addresses) => JObject.Parse(FieldJsonSerializer.Untyped.Serialize(addresses));

    /// <param name="file">An object of the file.</param>
    /// <param name="known">The same object with all its members. It is empty if the file chooses the names.</param>
    private static string? FindUnknownName(JObject file, JObject known)
    {
        foreach (var member in file.Properties())
        {
            if (!known.TryGetValue(member.Name, StringComparison.OrdinalIgnoreCase, out var counterpart))
                return $"{member.Path} is unknown. Expected one of these: {string.Join(", ", known.Properties().Select(one => one.Name))}.";
            if (member.Value is JObject inner && counterpart is JObject { Count: > 0 } knownInner && FindUnknownName(inner, knownInner) is { } mistake)
                return mistake;
        }
        return null;
    }

    private static string? FindWrongAddress(JValue value)
    {
        if (value.Value is not string { Length: > 0 } text) return null;
        if (text != text.Trim()) return $"{value.Path} should not begin or end with a space.";
        var isUri = Uri.TryCreate(text, UriKind.Absolute, out var uri);
        var isAddress = !value.AncestorsAndSelf().OfType<JProperty>().Any(member => OtherTexts.Contains(member.Name));
        return isUri && uri is { Scheme: "http", IsLoopback: false } || isAddress && !(isUri && uri!.Scheme is "https" or "http" or "mailto")
            ? $"{value.Path} should begin with https://, unless it is on this machine."
            : null;
    }

    /// <summary>The redirect of a login may have any scheme, unlike the other addresses.</summary>
    private static string? FindWrongRedirect(string product, OAuthSettings login) =>
        Uri.TryCreate(login.RedirectUri, UriKind.Absolute, out var uri) && !uri.IsFile ? null
        : $"{product}.login.redirectUri is \"{login.RedirectUri}\". Expected an address such as http://127.0.0.1/ or pawnhollow://login.";

    /// <summary>A school with a login needs all of these. If only some of them are set, nobody can log in or no class can be imported.</summary>
    private static string? FindMissingAddress(SchoolAddresses school)
    {
        (string Path, string Address)[] needed =
        [
            ("school.login.authorizationEndpoint", school.Login.AuthorizationEndpoint),
            ("school.login.tokenEndpoint", school.Login.TokenEndpoint),
            ("school.host", school.Host),
            ("school.storage", school.Storage),
        ];
        var missing = needed.Where(one => one.Address.Length == 0).Select(one => one.Path).ToArray();
        return missing.Length == 0 || missing.Length == needed.Length || new LoginAccessMode(school.LoginMode).IsOffline ? null
            : $"{string.Join(" and ", missing)} should be set, or the school can't use its services.";
    }

    private static string? FindWrongChoice(string path, string value, IEnumerable<string> choices) =>
        choices.Contains(value, StringComparer.OrdinalIgnoreCase) ? null : $"{path} is \"{value}\". Expected one of these: {string.Join(", ", choices)}.";
}
