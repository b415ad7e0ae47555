using Microsoft.AspNetCore.Authentication;
using OpenIddict.Abstractions;
using OpenIddict.Validation.AspNetCore;

namespace Pawnhollow.LocalServices;

/// <summary>
/// Knows whose files somebody may reach. In the family a path begins with the id of a child, and the token is that of its parent. At
/// school all pupils have the same paths, and the token names the pupil.
/// </summary>
internal sealed class StorageOwners(TestUserStore testUserStore, Keys keys, FaultInjection faultInjection, BlobStore store)
{
    public static readonly string[] Products = ["school", "family"];

    /// <summary>Where in the store the files of whoever asks begin; null when it is not known who that is.</summary>
    public async Task<string?> Find(HttpContext context, string product)
    {
        if (product == "school")
        {
            var token = context.Request.Headers.Authorization.ToString().Split(' ', 2);
            return token.Length == 2 && keys.Open(SchoolUsers.ForStorage, token[1]) is { } pupil ? $"school/{pupil}/" : null;
        }
        var known = await context.AuthenticateAsync(OpenIddictValidationAspNetCoreDefaults.AuthenticationScheme);
        return known.Succeeded ? $"family/{known.Principal.GetClaim(OpenIddictConstants.Claims.Subject)}/" : null;
    }

    /// <summary>Whether a path there belongs to one of his children, or to himself at school.</summary>
    public bool Owns(string start, string path) => start.Split('/') is not ["family", var parent, ..]
        || testUserStore.Ask(all => all.Children.Exists(child => !faultInjection.ForgetsChildren && child.Parent == parent && child.Id == path.Split('/')[0]));

    /// <summary>Gives all that the children of a parent have to the next one.</summary>
    public async Task HandOn(string parent, string heir)
    {
        var (blobs, start) = (await store.Open(), $"family/{parent}/");
        foreach (var name in (await blobs.List(start)).Keys)
        {
            if (await blobs.Find(name) is not { } found) continue;
            await blobs.Put($"family/{heir}/{name[start.Length..]}", found.Bytes, found.Notes);
            await blobs.Put(name, null, found.Notes);
        }
    }
}
