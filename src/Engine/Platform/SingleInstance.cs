using System.IO.Pipes;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;

namespace Pawnhollow.Engine;

/// <summary>
/// A second start of the game on the same data reaches the one that runs: it gets the link, if there is one, and comes to the
/// front. Only the same user of this machine can do that.
/// </summary>
public sealed class SingleInstance : IDisposable
{
    private const int LongestLink = 8000;
    private static readonly TimeSpan ReachTimeout = TimeSpan.FromSeconds(2);
    private static readonly TimeSpan HearTimeout = TimeSpan.FromSeconds(5);

    private readonly DeepLinks deepLinks;
    private readonly string door;
    private readonly CancellationTokenSource end = new();

    /// <summary>The game hears of them from now on.</summary>
    public SingleInstance(Game game)
    {
        deepLinks = game.DeepLinks;
        door = DoorOf(game.Data.Path);
        _ = Task.Run(Listen);
    }

    /// <summary>Calls the game that runs on this data. False when it does not hear.</summary>
    public static bool Call(string dataFolder, string? link)
    {
        try
        {
            using var pipe = new NamedPipeClientStream(".", DoorOf(dataFolder), PipeDirection.Out, PipeOptions.CurrentUserOnly);
            pipe.Connect(ReachTimeout);
            pipe.Write(Encoding.UTF8.GetBytes(link ?? ""));
            return true;
        }
        catch (Exception exception) when (exception is IOException or SocketException or TimeoutException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public void Dispose() => end.Cancel();

    /// <summary>Listens all the time: a start that comes while another one speaks is heard next.</summary>
    private async Task Listen()
    {
        try
        {
            while (true)
            {
                await using var pipe = new NamedPipeServerStream(door, PipeDirection.In, 1, PipeTransmissionMode.Byte,
                    PipeOptions.CurrentUserOnly | PipeOptions.Asynchronous);
                await ListenAt(pipe);
            }
        }
        catch (Exception exception) when (exception is IOException or SocketException or UnauthorizedAccessException or OperationCanceledException)
        {
            // Another program holds the pipe, or the game ends. Links then open the game only when it does not run.
        }
    }

    private async Task ListenAt(NamedPipeServerStream pipe)
    {
        try
        {
            while (true)
            {
                await pipe.WaitForConnectionAsync(end.Token);
                if (await Hear(pipe) is { } said) deepLinks.Open(said);
                pipe.Disconnect();
            }
        }
        catch (IOException)
        {
            // On Windows, a pipe whose caller has gone has to be made anew.
        }
    }

    /// <summary>Who calls and says nothing must not keep others out.</summary>
    private async Task<string?> Hear(NamedPipeServerStream pipe)
    {
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(end.Token);
        patience.CancelAfter(HearTimeout);
        try
        {
            var said = new byte[LongestLink];
            var length = await pipe.ReadAtLeastAsync(said, said.Length, throwOnEndOfStream: false, patience.Token);
            return Encoding.UTF8.GetString(said, 0, length);
        }
        catch (Exception exception) when (exception is IOException or OperationCanceledException)
        {
            return null;
        }
    }

    /// <summary>Each user has one of his own: on Linux, what a game that was killed leaves of it stands in the way of all others.</summary>
    private static string DoorOf(string dataFolder)
    {
        var path = Path.TrimEndingDirectorySeparator(Path.GetFullPath(dataFolder));
        return "pawnhollow-" + Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{Environment.UserName}:{path}")))[..16];
    }
}
