using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Web;

namespace Pawnhollow.Backend;

/// <summary>
/// Receives the redirect of the login page on a local HTTP port, and answers with a page that sends the user back to the game. Listens
/// until a valid response arrives.
/// </summary>
internal sealed class LoopbackRedirect : ILoginRedirect
{
    /// <summary>The port to try first: servers that require a fixed redirect address are configured with it.</summary>
    private const int DefaultPort = 12345;

    private const int MaxTries = 10;

    private readonly HttpListener listener;
    private readonly byte[] page;
    private readonly string state;
    private readonly string[] earlierStates;
    private volatile AuthorizationResponse? answer;
    private volatile string? loginPage;
    private volatile bool isTyped;

    /// <summary>
    /// If <paramref name="address"/> has no port, listens on <see cref="DefaultPort"/>, or on a free port if that is taken.
    /// </summary>
    public LoopbackRedirect(Uri address, string page, string state, string[] earlierStates)
    {
        (this.page, this.state, this.earlierStates) = (Encoding.UTF8.GetBytes(page), state, earlierStates);
        // Try several times: another program may take the free port before we listen on it.
        HttpListener? started = null;
        for (var tries = address.IsDefaultPort ? MaxTries : 1; started is null; tries--)
        {
            var port = !address.IsDefaultPort ? address.Port : tries == MaxTries ? DefaultPort : FreePort();
            Address = new UriBuilder(address) { Port = port }.Uri.AbsoluteUri;
            started = Start($"http://{address.Host}:{port}/", isLast: tries == 1);
        }
        listener = started;
        _ = Task.Run(Listen);
    }

    public string Address { get; } = "";

    public AuthorizationResponse? Answer => answer;

    public string LoginPage { set => loginPage = value; }

    public string GetAddressToType()
    {
        isTyped = true;
        return new Uri(Address).Authority;
    }

    public void Dispose() => listener.Close();

    private static HttpListener? Start(string prefix, bool isLast)
    {
        var started = new HttpListener { Prefixes = { prefix } };
        try
        {
            started.Start();
            return started;
        }
        catch (HttpListenerException exception)
        {
            if (!isLast) return null;
            throw new OAuthException($"Can't listen on {prefix} for the login redirect: {FindListener(new Uri(prefix).Port)} uses that port.", exception);
        }
    }

    private static string FindListener(int port)
    {
        const string Unknown = "another program";
        if (!OperatingSystem.IsWindows()) return Unknown;
        try
        {
            return OSUtils.GetNetStatPorts().FirstOrDefault(used => used.PortNumber == port)?.ToString() ?? Unknown;
        }
        catch (IOException)
        {
            return Unknown;
        }
    }

    private async Task Listen()
    {
        try
        {
            while (answer is null)
            {
                var context = await listener.GetContextAsync();
                var found = AuthorizationResponse.Read(context.Request.Url!, state);
                if (found is null && OpensLoginPage(context.Request.Url!)) context.Response.RedirectLocation = loginPage;
                Respond(context.Response, context.Response.RedirectLocation is not null ? HttpStatusCode.Redirect : found is null ? HttpStatusCode.NotFound
                    : HttpStatusCode.OK, found is null ? [] : page);
                answer = found;
            }
        }
        catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
        {
            // Disposed: the login has ended.
        }
    }

    /// <summary>
    /// Whether the browser is sent to the login page: the user has typed the short address, or has logged in on the page of a cancelled attempt.
    /// </summary>
    private bool OpensLoginPage(Uri address) => isTyped && address.AbsolutePath == "/"
        || earlierStates.Contains(HttpUtility.ParseQueryString(address.Query)["state"]);

    private static void Respond(HttpListenerResponse response, HttpStatusCode status, byte[] body)
    {
        try
        {
            response.StatusCode = (int)status;
            response.ContentType = "text/html; charset=utf-8";
            response.KeepAlive = false;
            response.Close(body, willBlock: true);
        }
        catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
        {
            // The browser closed the connection. Its request is valid all the same.
        }
    }

    private static int FreePort()
    {
        using var socket = new TcpListener(IPAddress.Loopback, 0);
        socket.Start();
        return ((IPEndPoint)socket.LocalEndpoint).Port;
    }
}
