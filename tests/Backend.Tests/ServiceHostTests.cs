/*
 * Starts the local services as a process of their own while their port is taken, and expects them
 * to give up with exit code 1, nothing on the standard output and a single line of error.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

public sealed class ServiceHostTests
{
    [Fact]
    public async Task Second_start_of_services_ends_with_a_short_message()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-");
        // Declared for the whole method, so that the port stays taken until the second process has
        // ended.
        using var port = new TcpListener(IPAddress.Loopback, 5123);
        try
        {
            port.Start();
        }
        catch (SocketException)
        {
            // The port is in use already, because a developer has started the services. The test works with that, too.
        }
        using var second = Process.Start(new ProcessStartInfo("dotnet", [typeof(ServiceHost).Assembly.Location, folder.FullName])
        {
            RedirectStandardError = true,
            RedirectStandardOutput = true,
        })!;
        // Both outputs are read at the same time. If one were read to its end first, the process
        // could block on the full pipe of the other.
        var output = second.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken);
        var error = await second.StandardError.ReadToEndAsync(TestContext.Current.CancellationToken);
        await second.WaitForExitAsync(TestContext.Current.CancellationToken);
        folder.Delete(true);
        Assert.Equal((1, ""), (second.ExitCode, await output));
        Assert.StartsWith("http://127.0.0.1:5123 is in use.", Assert.Single(error.Trim().Split('\n')));
    }
}
