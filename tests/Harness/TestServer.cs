using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Pawnhollow.Tests;

/// <summary>A real server on this machine, which keeps every request and answers as the test says.</summary>
public sealed class TestServer : IDisposable
{
    private readonly HttpListener listener;

    public TestServer()
    {
        // Another program may take the free port before the server does. Then the listener is good for nothing any more.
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

    /// <summary>Gives the status and the body of the answer. It runs in a thread of its own and may take its time.</summary>
    public Func<Request, (int Status, string Body)> Answer { get; set; } = _ => (200, "{}");

    /// <summary>What each answer waits for when half of it has been sent.</summary>
    public Task HalfWay { get; set; } = Task.CompletedTask;

    /// <summary>Stand above every answer.</summary>
    public Dictionary<string, string> Headers { get; } = [];

    /// <summary>A port on which nobody answers.</summary>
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
            // To a question for the headers alone no body belongs.
            if (request.Method != "HEAD")
            {
                await context.Response.OutputStream.WriteAsync(answer.AsMemory(..(answer.Length / 2)));
                await HalfWay;
                await context.Response.OutputStream.WriteAsync(answer.AsMemory((answer.Length / 2)..));
            }
            context.Response.Close();
        }
        catch (HttpListenerException)
        {
            // Whoever asked did not wait for the answer. Left to another thread, this would end the whole test run.
        }
    }

    public sealed record Request(string Method, string Path, System.Collections.Specialized.NameValueCollection Headers, byte[] Bytes)
    {
        /// <summary>Each byte as one sign, so that nothing is lost where a picture or an archive is in it.</summary>
        public string Raw => Encoding.Latin1.GetString(Bytes);

        public string Text => Encoding.UTF8.GetString(Bytes);
    }
}
