/*
 * Checks how OSUtils.ParseNetstatOutput turns a fixed netstat listing into ports, so that the
 * result does not depend on the connections of the test machine.
 */
using Pawnhollow.Backend;

namespace Pawnhollow.Tests;

public sealed class PortTests
{
    /// <summary>
    /// The UDP row has no state, so its process id is the fourth column instead of the fifth.
    /// </summary>
    private const string Output = """

        Active Connections

          Proto  Local Address          Foreign Address        State           PID
          TCP    127.0.0.1:5123         0.0.0.0:0              LISTENING       999999
          TCP    [::1]:80               [::]:0                 LISTENING       999998
          TCP    10.0.0.2:50100         93.184.216.34:443      ESTABLISHED     999999
          UDP    0.0.0.0:5353           *:*                                    999998
        """;

    [Fact]
    public void ParseNetstatOutput_reads_ports_and_processes()
    {
        Assert.Equal(
            ["- (TCPv4 port 5123)", "- (TCPv6 port 80)", "- (TCPv4 port 50100)", "- (UDPv4 port 5353)"],
            OSUtils.ParseNetstatOutput(Output).Select(port => port.ToString()));
        // Both filters are needed: process 999999 also owns the established connection on port
        // 50100.
        Assert.Equal(new Port(5123, "-", "TCPv4", "LISTENING", 999999), Assert.Single(OSUtils.ParseNetstatOutput(Output, "999999", "LISTENING")));
    }
}
