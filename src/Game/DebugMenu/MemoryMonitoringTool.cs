using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Writes to the log how much memory there is, at the start and whenever the device runs out of it. It can also fill the memory, to see what
/// happens then.
/// </summary>
public sealed class MemoryMonitoringTool : Component
{
    private const int Side = 256;

    /// <summary>So much is filled at most, in bytes: on a large machine there would never be a warning.</summary>
    private const long Most = 2L << 30;

    private readonly List<SKBitmap> textures = [];

    [Inject] private readonly MemoryInfoSystem memoryInfoSystem = null!;
    [Inject] private readonly DeviceInfo device = null!;

    /// <summary>Another picture with each frame, until the device warns.</summary>
    public bool StressTest { get; set; }

    protected override void OnCreated() => Game.MemoryLow += OnLowMemory;

    protected override void OnStarted() => DumpSystemInfo("Start()");

    protected override void Update()
    {
        if (!StressTest) return;
        var texture = new SKBitmap(Side, Side);
        texture.Erase(SKColors.Coral);
        textures.Add(texture);
        if (textures.Count * 4L * Side * Side >= Most) Game.WarnOfLowMemory();
    }

    protected override void OnDestroyed()
    {
        Game.MemoryLow -= OnLowMemory;
        Release();
    }

    private void DumpSystemInfo(string message)
    {
        Game.Log.Info($"DeviceInfo: {message}** deviceModel {device.Model}** deviceName {device.Name}");
        Game.Log.Info(memoryInfoSystem.DumpMemoryInfo(message));
    }

    private void OnLowMemory()
    {
        DumpSystemInfo("OnLowMemory()");
        StressTest = false;
        Release();
        GC.Collect();
        DumpSystemInfo("OnLowMemory(). After UnloadUnusedAssets");
    }

    private void Release()
    {
        foreach (var texture in textures) texture.Dispose();
        textures.Clear();
    }
}
