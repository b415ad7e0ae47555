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
/// Everything that the game asks of the outside, on this machine: real servers where there are any, with people to try and switches to
/// let things go wrong. It answers at loopback addresses only.
/// </summary>
public sealed class ServiceHost : IAsyncDisposable
{
    private readonly WebApplication app;

    private ServiceHost(WebApplication app)
    {
        this.app = app;
        Address = app.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
        Addresses = new AddressBook(Address).Write();
    }

    /// <summary>The page that shows what is going on, without a slash at its end.</summary>
    public string Address { get; }

    /// <summary>What a game needs to know to use them.</summary>
    public ServiceAddresses Addresses { get; }

    public FaultInjection FaultInjection => app.Services.GetRequiredService<FaultInjection>();

    public Received Received => app.Services.GetRequiredService<Received>();

    public TestUserStore TestUserStore => app.Services.GetRequiredService<TestUserStore>();

    /// <summary>Ends when somebody ends the program.</summary>
    public Task End => app.WaitForShutdownAsync();

    /// <summary>How blobs are kept: in the real store or in memory.</summary>
    public Task<string> DescribeBlobs() => app.Services.GetRequiredService<BlobStore>().Describe();

    public static async Task<ServiceHost> Start(ServiceHostSettings settings)
    {
        PrivateFiles.CreateFolder(settings.Folder);
        var builder = WebApplication.CreateSlimBuilder(new WebApplicationOptions { ContentRootPath = AppContext.BaseDirectory });
        builder.WebHost.ConfigureKestrel(kestrel => kestrel.Listen(IPAddress.Loopback, settings.Port));
        builder.Logging.ClearProviders().AddConsole().SetMinimumLevel(LogLevel.Error);
        // Names of answers stand in the code as they are sent.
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
        await LoginServer.Prepare(app.Services);
        app.MapPart<OverviewPage>();
        // The page with the switches must still answer when nothing else does.
        app.UseWhen(context => !OverviewPage.Answers(context.Request.Path), others => others.Use(next => context =>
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

    /// <summary>Pulls the plug.</summary>
    public async ValueTask DisposeAsync()
    {
        using (var now = new CancellationTokenSource(TimeSpan.Zero)) await app.StopAsync(now.Token);
        await app.DisposeAsync();
        // It would hold on to its file.
        SqliteConnection.ClearAllPools();
    }
}
