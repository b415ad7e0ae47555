/*
 * Starts the services on a fixed port, writes their addresses to services.json for the game, and
 * waits for shutdown. The first argument replaces the default data folder. The exit code is 1 if
 * the port is taken, else 0.
 */
using Microsoft.AspNetCore.Connections;
using Pawnhollow.LocalServices;

const int Port = 5123;

var folder = args.Length > 0 ? Path.GetFullPath(args[0]) : Path.Combine(Repository.Out, "services");
ServiceHost services;
try
{
    services = await ServiceHost.Start(new ServiceHostSettings { Folder = folder, Port = Port });
}
catch (IOException exception) when (exception.InnerException is AddressInUseException)
{
    Console.Error.WriteLine(
        $"http://127.0.0.1:{Port} is in use. If the services are running already, use them; if not, end the program that uses port {Port}.");
    return 1;
}
var file = Path.Combine(folder, "services.json");
services.Addresses.Write(file);
Console.WriteLine($"""
    Services started. Test accounts, received messages and fault injection: {services.Address}
    {await services.DescribeBlobs()}
    To use them: dotnet run --project src/Desktop -- --services={file}
    """);
await services.End;
// Stops the host and releases the database file before the program ends.
await services.DisposeAsync();
return 0;
