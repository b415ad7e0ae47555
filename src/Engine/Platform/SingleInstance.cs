using System.IO.Pipes;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Pawnhollow.Engine;

/// <summary>
/// Redirects a second start with the same data folder to the running game, which receives the link, if any, and comes to the front.
/// Only the same user of this machine can connect.
/// </summary>
public sealed class SingleInstance : IDisposable
{
    private const int MaxLinkLength = 8000;
    private const int AnyProcess = -1;
    private static readonly TimeSpan ConnectTimeout = TimeSpan.FromSeconds(2);
    private static readonly TimeSpan ReadTimeout = TimeSpan.FromSeconds(5);

    private readonly DeepLinks deepLinks;
    private readonly string pipeName;
    private readonly CancellationTokenSource end = new();

    /// <summary>Starts listening for further starts of the game.</summary>
    public SingleInstance(Game game)
    {
        deepLinks = game.DeepLinks;
        pipeName = GetPipeName(game.Data.Path);
        _ = Task.Run(Listen);
    }

    /// <summary>Notifies the game that uses this data folder. Returns false if it can't be reached.</summary>
    public static bool Call(string dataFolder, string? link)
    {
        try
        {
            using var pipe = new NamedPipeClientStream(".", GetPipeName(dataFolder), PipeDirection.Out, PipeOptions.CurrentUserOnly);
            pipe.Connect(ConnectTimeout);
            // Windows lets only the program that was started last bring its window to the front. Pass this right on to the running game.
            if (OperatingSystem.IsWindows()) _ = AllowToComeToFront(AnyProcess);
            pipe.Write(Encoding.UTF8.GetBytes(link ?? ""));
            return true;
        }
        catch (Exception exception) when (exception is IOException or SocketException or TimeoutException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public void Dispose() => end.Cancel();

    /// <summary>Accepts connections one after the other until disposed.</summary>
    private async Task Listen()
    {
        try
        {
            while (true)
            {
                await using var pipe = new NamedPipeServerStream(pipeName, PipeDirection.In, 1, PipeTransmissionMode.Byte,
                    PipeOptions.CurrentUserOnly | PipeOptions.Asynchronous);
                await ListenAt(pipe);
            }
        }
        catch (Exception exception) when (exception is IOException or SocketException or UnauthorizedAccessException or OperationCanceledException)
        {
            // Another program uses the pipe name, or the game ends. Without the pipe, links work only while the game is not running.
        }
    }

    private async Task ListenAt(NamedPipeServerStream pipe)
    {
        try
        {
            while (true)
            {
                await pipe.WaitForConnectionAsync(end.Token);
                if (await ReadMessage(pipe) is { } message) deepLinks.Open(message);
                pipe.Disconnect();
            }
        }
        catch (IOException)
        {
            // On Windows, a pipe can't be reused after its client has disconnected: create a new one.
        }
    }

    /// <summary>Reads a message. The timeout keeps a silent client from blocking others.</summary>
    private async Task<string?> ReadMessage(NamedPipeServerStream pipe)
    {
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(end.Token);
        timeout.CancelAfter(ReadTimeout);
        try
        {
            var message = new byte[MaxLinkLength];
            var length = await pipe.ReadAtLeastAsync(message, message.Length, throwOnEndOfStream: false, timeout.Token);
            return Encoding.UTF8.GetString(message, 0, length);
        }
        catch (Exception exception) when (exception is IOException or OperationCanceledException)
        {
            return null;
        }
    }

    /// <summary>
    /// Returns the pipe name, which differs for each user: on Linux, the pipe file left by a killed game would block all other users.
    /// </summary>
    private static string GetPipeName(string dataFolder)
    {
        var path = Path.TrimEndingDirectorySeparator(Path.GetFullPath(dataFolder));
        return "pawnhollow-" + Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{Environment.UserName}:{path}")))[..16];
    }

    [DllImport("user32", EntryPoint = "AllowSetForegroundWindow")]
    private static extern int AllowToComeToFront(int process);
}
