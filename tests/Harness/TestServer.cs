using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Pawnhollow.Tests;

/// <summary>A real HTTP server on this machine. Records every request; the test sets the responses.</summary>
public sealed class TestServer : IDisposable
{
    private readonly HttpListener listener;

    public TestServer()
    {
        // Another program may take the free port first. A listener that failed to start can't be used again.
        do
        {
            Address = $"http://127.0.0.1:{FreePort()}/";
            listener = new HttpListener();
            listener.Prefixes.Add(Address);
            try
            {
                listener.Start();
            }
            catch (HttpListenerException)
            {
            }
        }
        while (!listener.IsListening);
        _ = Task.Run(Serve);
    }

    public string Address { get; private set; } = "";

    public ConcurrentQueue<Request> Requests { get; } = [];

    /// <summary>Returns the status and body of a response. Runs on a background thread and may block.</summary>
    public Func<Request, (int Status, string Body)> Answer { get; set; } = _ => (200, "{}");

    /// <summary>Each response waits for this task after the first half of its body.</summary>
    public Task BodyDelay { get; set; } = Task.CompletedTask;

    /// <summary>Headers of every response.</summary>
    public Dictionary<string, string> Headers { get; } = [];

    /// <summary>Returns a port on which nothing listens.</summary>
    public static int FreePort()
    {
        using var socket = new TcpListener(IPAddress.Loopback, 0);
        socket.Start();
        return ((IPEndPoint)socket.LocalEndpoint).Port;
    }

    public void Dispose() => listener.Close();

    private async Task Serve()
    {
        while (listener.IsListening)
        {
            HttpListenerContext context;
            try
            {
                context = await listener.GetContextAsync();
            }
            catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
            {
                return;
            }
            _ = Task.Run(() => Handle(context));
        }
    }

    private async Task Handle(HttpListenerContext context)
    {
        var body = new MemoryStream();
        await context.Request.InputStream.CopyToAsync(body);
        var request = new Request(context.Request.HttpMethod, context.Request.RawUrl!, context.Request.Headers, body.ToArray());
        Requests.Enqueue(request);
        var (status, text) = Answer(request);
        context.Response.StatusCode = status;
        foreach (var (name, value) in Headers) context.Response.Headers[name] = value;
        try
        {
            var answer = Encoding.UTF8.GetBytes(text);
            context.Response.ContentLength64 = answer.Length;
            // A response to HEAD has no body.
            if (request.Method != "HEAD")
            {
                await context.Response.OutputStream.WriteAsync(answer.AsMemory(..(answer.Length / 2)));
                await BodyDelay;
                await context.Response.OutputStream.WriteAsync(answer.AsMemory((answer.Length / 2)..));
            }
            context.Response.Close();
        }
        catch (HttpListenerException)
        {
            // The client disconnected before the response was complete. Unhandled on a background thread, the exception would end the
            // whole test run.
        }
    }

    public sealed record Request(string Method, string Path, System.Collections.Specialized.NameValueCollection Headers, byte[] Bytes)
    {
        /// <summary>One character per byte (Latin-1), so that binary parts such as pictures and archives are not lost.</summary>
        public string Raw => Encoding.Latin1.GetString(Bytes);

        public string Text => Encoding.UTF8.GetString(Bytes);
    }
}
