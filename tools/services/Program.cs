using Pawnhollow.LocalServices;

var folder = args.Length > 0 ? Path.GetFullPath(args[0]) : Path.Combine(Repository.Out, "services");
var services = await ServiceHost.Start(new ServiceHostSettings { Folder = folder, Port = 5123 });
var file = Path.Combine(folder, "services.json");
services.Addresses.Write(file);
Console.WriteLine($"""
    The services answer. Who there is, what was received, and switches for trouble: {services.Address}
    {await services.DescribeBlobs()}
    To play with them: dotnet run --project src/Desktop -- --services={file}
    """);
await services.End;
await services.DisposeAsync();
