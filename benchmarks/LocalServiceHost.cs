using Pawnhollow.LocalServices;

namespace Pawnhollow.Benchmarks;

/// <summary>All online services, run on this machine.</summary>
internal sealed class LocalServiceHost : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public LocalServiceHost() => Wait(async () => Services = await ServiceHost.Start(new ServiceHostSettings { Folder = folder }));

    public ServiceHost Services { get; private set; } = null!;

    public void Dispose()
    {
        Wait(async () => await Services.DisposeAsync());
        Directory.Delete(folder, true);
    }

    private static void Wait(Func<Task> work)
    {
        var task = Task.Run(work);
        while (!task.IsCompleted) Thread.Sleep(1);
        if (task.Exception is { } failure) throw failure;
    }
}
