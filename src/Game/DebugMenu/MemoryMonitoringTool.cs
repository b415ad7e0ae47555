using SkiaSharp;

namespace Pawnhollow;

/// <summary>Logs the memory usage at the start and when the device is low on memory. Can also fill the memory to test that case.</summary>
public sealed class MemoryMonitoringTool : Component
{
    private const int Side = 256;

    /// <summary>Maximum to fill, in bytes. Then it reports low memory itself, because a large machine would never do that.</summary>
    private const long MaxBytes = 2L << 30;

    private readonly List<SKBitmap> textures = [];

    [Inject] private readonly MemoryInfoSystem memoryInfoSystem = null!;
    [Inject] private readonly DeviceInfo device = null!;

    /// <summary>Whether to allocate a bitmap in each frame until memory is low.</summary>
    public bool StressTest { get; set; }

    protected override void OnCreated() => Game.MemoryLow += OnLowMemory;

    protected override void OnStarted() => DumpSystemInfo("Start()");

    protected override void Update()
    {
        if (!StressTest) return;
        var texture = new SKBitmap(Side, Side);
        texture.Erase(SKColors.Coral);
        textures.Add(texture);
        if (textures.Count * 4L * Side * Side >= MaxBytes) Game.WarnOfLowMemory();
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
