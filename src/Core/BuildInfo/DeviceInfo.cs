using System.Runtime.InteropServices;

namespace Pawnhollow.Core;

/// <summary>Information about the device. Where the system provides no value, it is "unknown" or a more general one.</summary>
public sealed class DeviceInfo(Game game)
{
    private const string Unknown = "unknown";

    public string Model => FirstLine("/sys/devices/virtual/dmi/id/product_name")
        ?? RegistryText(@"HARDWARE\DESCRIPTION\System\BIOS", "SystemProductName")
        ?? $"{RuntimeInformation.OSArchitecture} computer";

    public string OperatingSystem => RuntimeInformation.OSDescription;

    /// <summary>The name of the device, without names of children.</summary>
    public string Name => Redaction.Redact(game.Services.Find<IChildrenNames>()?.All ?? [], Environment.MachineName);

    public string ProcessorType => FirstLine("/proc/cpuinfo", "model name")
        ?? RegistryText(@"HARDWARE\DESCRIPTION\System\CentralProcessor\0", "ProcessorNameString")
        ?? RuntimeInformation.ProcessArchitecture.ToString();

    /// <summary>In megabytes.</summary>
    public int SystemMemorySize => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>In megabytes. Always 0, since no system reports it reliably.</summary>
    public int GraphicsMemorySize => 0;

    public string GraphicsDeviceName => Gpu?.Name ?? Unknown;

    public string GraphicsDeviceVendor => Gpu?.Vendor ?? Unknown;

    public string GraphicsDeviceVersion => Gpu?.Version ?? Unknown;

    /// <summary>The graphics API, such as OpenGL.</summary>
    public string GraphicsDeviceType => Gpu?.Language ?? Unknown;

    private GpuInfo? Gpu => game.Display.Surface?.Gpu;

    private static string? RegistryText(string path, string name)
    {
        if (!System.OperatingSystem.IsWindows()) return null;
        using var key = Microsoft.Win32.Registry.LocalMachine.OpenSubKey(path);
        return key?.GetValue(name) as string;
    }

    /// <summary>
    /// Returns the first line of a file. With `start`, returns the text after the colon in the first line that begins with it.
    /// </summary>
    private static string? FirstLine(string path, string start = "")
    {
        try
        {
            if (!File.Exists(path)) return null;
            var line = File.ReadLines(path).FirstOrDefault(line => line.StartsWith(start, StringComparison.Ordinal));
            return start.Length > 0 ? line?[(line.IndexOf(':') + 1)..].Trim() : line?.Trim();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
