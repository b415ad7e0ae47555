using Microsoft.AspNetCore.Authentication;
using OpenIddict.Abstractions;
using OpenIddict.Validation.AspNetCore;

namespace Pawnhollow.LocalServices;

/// <summary>
/// Checks which files a user may access. For families, a path begins with the ID of a child, and the token belongs to the parent. For
/// schools, all pupils have the same paths, and the token names the pupil.
/// </summary>
internal sealed class StorageOwners(TestUserStore testUserStore, Keys keys, FaultInjection faultInjection, BlobStore store)
{
    public static readonly string[] Products = ["school", "family"];

    /// <summary>Returns the user's folder in the blob store; null if the token is invalid.</summary>
    public async Task<string?> Find(HttpContext context, string product)
    {
        if (product == "school")
        {
            var token = context.Request.Headers.Authorization.ToString().Split(' ', 2);
            return token.Length == 2 && keys.Open(SchoolUsers.StoragePurpose, token[1]) is { } pupil ? $"school/{pupil}/" : null;
        }
        var login = await context.AuthenticateAsync(OpenIddictValidationAspNetCoreDefaults.AuthenticationScheme);
        return login.Succeeded ? $"family/{login.Principal.GetClaim(OpenIddictConstants.Claims.Subject)}/" : null;
    }

    /// <summary>Returns true if the path belongs to a child of this parent. Pupils own all paths in their folder.</summary>
    public bool Owns(string start, string path) => start.Split('/') is not ["family", var parent, ..]
        || testUserStore.Read(all => all.Children.Exists(child => !faultInjection.HidesChildren && child.Parent == parent && child.Id == path.Split('/')[0]));

    /// <summary>Moves all files of a parent's children to another account.</summary>
    public async Task TransferFiles(string parent, string newOwner)
    {
        var (blobs, start) = (await store.Open(), $"family/{parent}/");
        foreach (var name in (await blobs.List(start)).Keys)
        {
            if (await blobs.Find(name) is not { } found) continue;
            await blobs.Put($"family/{newOwner}/{name[start.Length..]}", found.Bytes, found.Metadata);
            await blobs.Put(name, null, found.Metadata);
        }
    }
}
