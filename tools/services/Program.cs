using Pawnhollow.LocalServices;

var folder = args.Length > 0 ? Path.GetFullPath(args[0]) : Path.Combine(Repository.Out, "services");
var services = await ServiceHost.Start(new ServiceHostSettings { Folder = folder, Port = 5123 });
var file = Path.Combine(folder, "services.json");
services.Addresses.Write(file);
Console.WriteLine($"""
    Services started. Test accounts, received messages and fault injection: {services.Address}
    {await services.DescribeBlobs()}
    To use them: dotnet run --project src/Desktop -- --services={file}
    """);
await services.End;
await services.DisposeAsync();
