using Microsoft.EntityFrameworkCore;
using OpenIddict.Abstractions;
using OpenIddict.Server;
using static OpenIddict.Abstractions.OpenIddictConstants;

namespace Pawnhollow.LocalServices;

/// <summary>Configures a real OAuth server (OpenIddict) with one client for school games and one for family games.</summary>
internal static class LoginServer
{
    /// <summary>
    /// Token type of the device secret, which proves that a token exchange comes from the device on which the user signed in.
    /// </summary>
    public const string DeviceSecretType = "urn:x-oath:params:oauth:token-type:device-secret";

    public const string DeviceSecret = "device_secret";

    private const int InvalidGrant = 91;

    public static void Add(IServiceCollection services, ServiceHostSettings settings, Keys keys)
    {
        services.AddDbContext<DbContext>(options =>
            options.UseSqlite($"Data Source={Path.Combine(settings.Folder, "tokens.db")}").UseOpenIddict());
        services.AddOpenIddict()
            .AddCore(core => core.UseEntityFrameworkCore().UseDbContext<DbContext>())
            .AddServer(server =>
            {
                server.SetAuthorizationEndpointUris("authorize").SetTokenEndpointUris("token").SetRevocationEndpointUris("revoke")
                    .SetEndSessionEndpointUris("logout");
                server.AllowAuthorizationCodeFlow().AllowRefreshTokenFlow().AllowTokenExchangeFlow().RequireProofKeyForCodeExchange();
                server.RegisterScopes("public", "device_sso").DisableAudienceValidation().IgnoreAudiencePermissions();
                server.AddSigningKey(keys.Signing).AddEncryptionKey(keys.Encryption);
                // Clients read the user from the access token, so it is not encrypted. Refresh tokens stay valid, so that a client can
                // retry after a lost response.
                server.DisableAccessTokenEncryption().DisableRollingRefreshTokens().SetRefreshTokenLifetime(TimeSpan.FromDays(400));
                server.UseAspNetCore().DisableTransportSecurityRequirement().EnableAuthorizationEndpointPassthrough()
                    .EnableTokenEndpointPassthrough().EnableEndSessionEndpointPassthrough();
                server.AddEventHandler<OpenIddictServerEvents.ExtractTokenRequestContext>(handler =>
                    handler.UseInlineHandler(KeepDeviceSecret).SetOrder(int.MaxValue));
                server.AddEventHandler<OpenIddictServerEvents.ApplyTokenResponseContext>(handler =>
                    handler.UseInlineHandler(AddErrorCode).SetOrder(int.MinValue));
            })
            .AddValidation(validation =>
            {
                validation.UseLocalServer();
                validation.UseAspNetCore();
                validation.EnableTokenEntryValidation();
            });
    }

    public static async Task CreateClients(IServiceProvider services)
    {
        await using var scope = services.CreateAsyncScope();
        await scope.ServiceProvider.GetRequiredService<DbContext>().Database.EnsureCreatedAsync();
        var applications = scope.ServiceProvider.GetRequiredService<IOpenIddictApplicationManager>();
        foreach (var client in new[] { AddressBook.SchoolClient, AddressBook.FamilyClient })
        {
            if (await applications.FindByClientIdAsync(client) is null) await applications.CreateAsync(Describe(client));
        }
    }

    private static OpenIddictApplicationDescriptor Describe(string client) => new()
    {
        ClientId = client,
        ClientType = ClientTypes.Public,
        // Native clients may use any port of their own machine for the redirect.
        ApplicationType = ApplicationTypes.Native,
        RedirectUris = { new Uri("http://127.0.0.1/"), new Uri("pawnhollow://login") },
        Permissions =
        {
            Permissions.Endpoints.Authorization, Permissions.Endpoints.Token, Permissions.Endpoints.Revocation,
            Permissions.Endpoints.EndSession, Permissions.GrantTypes.AuthorizationCode, Permissions.GrantTypes.RefreshToken,
            Permissions.GrantTypes.TokenExchange, Permissions.ResponseTypes.Code, Permissions.Prefixes.Scope + "public",
            Permissions.Prefixes.Scope + "device_sso",
        },
    };

    /// <summary>
    /// OpenIddict does not support device secrets: keeps the secret for <see cref="LoginPages"/>, so that the rest is an ordinary token
    /// exchange.
    /// </summary>
    private static ValueTask KeepDeviceSecret(OpenIddictServerEvents.ExtractTokenRequestContext context)
    {
        if (context.Request?.ActorTokenType == DeviceSecretType)
        {
            context.Transaction.Properties[DeviceSecret] = context.Request.ActorToken ?? "";
            context.Request.ActorToken = context.Request.ActorTokenType = null;
        }
        return default;
    }

    /// <summary>Adds an error code to refused token exchanges, by which the family games recognise them.</summary>
    private static ValueTask AddErrorCode(OpenIddictServerEvents.ApplyTokenResponseContext context)
    {
        if (context.Request?.GrantType == GrantTypes.TokenExchange && context.Response.Error is Errors.InvalidGrant or Errors.InvalidToken)
        {
            context.Response.Error = Errors.InvalidGrant;
            context.Response["errorCode"] = InvalidGrant;
        }
        return default;
    }
}
