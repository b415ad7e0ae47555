using System.Net;
using Microsoft.AspNetCore.Authorization;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.Data.Sqlite;
using OpenIddict.Validation.AspNetCore;
using Pawnhollow.Backend;
using Pawnhollow.Engine;

namespace Pawnhollow.LocalServices;

/// <summary>
/// Runs all services that the game uses on this machine, with test accounts and fault injection. Uses real servers where possible. Listens
/// on loopback addresses only.
/// </summary>
public sealed class ServiceHost : IAsyncDisposable
{
    private readonly WebApplication app;

    private ServiceHost(WebApplication app)
    {
        this.app = app;
        Address = app.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
        Addresses = new AddressBook(Address).Create();
    }

    /// <summary>Address of the overview page, without a slash at the end.</summary>
    public string Address { get; }

    /// <summary>The service addresses for the settings of a game.</summary>
    public ServiceAddresses Addresses { get; }

    public FaultInjection FaultInjection => app.Services.GetRequiredService<FaultInjection>();

    public Received Received => app.Services.GetRequiredService<Received>();

    public TestUserStore TestUserStore => app.Services.GetRequiredService<TestUserStore>();

    /// <summary>Completes when the program is asked to shut down.</summary>
    public Task End => app.WaitForShutdownAsync();

    /// <summary>Says whether blobs are kept in the real store or in memory.</summary>
    public Task<string> DescribeBlobs() => app.Services.GetRequiredService<BlobStore>().Describe();

    /// <summary>Returns whether blobs are kept in the real store, not in memory.</summary>
    public Task<bool> HasRealBlobStore() => app.Services.GetRequiredService<BlobStore>().IsReal();

    public static async Task<ServiceHost> Start(ServiceHostSettings settings)
    {
        PrivateFiles.CreateFolder(settings.Folder);
        var builder = WebApplication.CreateSlimBuilder(new WebApplicationOptions { ContentRootPath = AppContext.BaseDirectory });
        builder.WebHost.ConfigureKestrel(kestrel => kestrel.Listen(IPAddress.Loopback, settings.Port));
        // The host logs an error at startup and then throws it. The caller reports it.
        builder.Logging.ClearProviders().AddConsole().SetMinimumLevel(LogLevel.Error).AddFilter("Microsoft.Extensions.Hosting", LogLevel.None);
        // Property names in the code are the names in the JSON.
        builder.Services.ConfigureHttpJsonOptions(json => json.SerializerOptions.PropertyNamingPolicy = null);
        var keys = new Keys(settings.Folder);
        builder.Services.AddSingleton(settings).AddSingleton(keys).AddSingleton(new TestUserStore(settings.Folder))
            .AddSingleton(settings.FaultInjection).AddSingleton<Received>().AddSingleton<BlobStore>().AddSingleton<StorageOwners>();
        LoginServer.Add(builder.Services, settings, keys);
        builder.Services.AddAuthentication(options =>
            options.DefaultForbidScheme = OpenIddictValidationAspNetCoreDefaults.AuthenticationScheme);
        builder.Services.AddAuthorizationBuilder().SetDefaultPolicy(
            new AuthorizationPolicyBuilder(OpenIddictValidationAspNetCoreDefaults.AuthenticationScheme).RequireAuthenticatedUser().Build());
        var app = builder.Build();
        await LoginServer.CreateClients(app.Services);
        app.MapPart<OverviewPage>();
        // Fault injection skips the overview page, so that faults can always be switched off.
        app.UseWhen(context => !OverviewPage.Handles(context.Request.Path), others => others.Use(next => context =>
            context.RequestServices.GetRequiredService<FaultInjection>().Answer(context, next)));
        app.UseRouting();
        app.UseAuthentication();
        app.UseAuthorization();
        app.MapPart<LoginPages>();
        app.MapPart<SchoolUsers>();
        app.MapPart<FamilyAccounts>();
        app.MapPart<FamilyChildren>();
        app.MapPart<SignedStorage>();
        app.MapPart<PlainStorage>();
        app.MapPart<Configuration>();
        app.MapPart<MessageReceivers>();
        app.MapPart<ParentAddresses>();
        app.MapPart<Releases>();
        app.MapPart<Films>();
        app.MapPart<Pages>();
        app.MapPart<BadFiles>();
        await app.StartAsync();
        return new ServiceHost(app);
    }

    /// <summary>Stops at once, without waiting for open requests.</summary>
    public async ValueTask DisposeAsync()
    {
        using (var now = new CancellationTokenSource(TimeSpan.Zero)) await app.StopAsync(now.Token);
        await app.DisposeAsync();
        // Pooled connections would keep the database file open.
        SqliteConnection.ClearAllPools();
    }
}
