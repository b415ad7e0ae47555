using System.Globalization;
using System.IO.Compression;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Core;

/// <summary>
/// Builds a problem report: a part of the data folder without secrets and names, and facts about the build and the device.
/// </summary>
public class DiagnosticsFolderReportBuilder(DiagnosticsFolderSettings settings, DataFolder folder, BuildEnv build, DeviceInfo device)
    : IDiagnosticReportBuilder
{
    public virtual IEnumerable<KeyValuePair<string, string>> GetMetadata()
    {
        yield return new("version", build.FullVersionNumber ?? "");
        yield return new("isEditor", "False");
        yield return new("buildProductId", build.BuildProductId ?? "");
        yield return new("bundleId", build.BundleId ?? "");
        yield return new("os", device.OperatingSystem);
        yield return new("deviceModel", device.Model);
        yield return new("deviceName", device.Name);
        yield return new("processorType", device.ProcessorType);
        yield return new("systemMemorySize", device.SystemMemorySize.ToString(CultureInfo.InvariantCulture));
        yield return new("graphicsMemorySize", device.GraphicsMemorySize.ToString(CultureInfo.InvariantCulture));
        yield return new("graphicsDeviceName", device.GraphicsDeviceName);
        yield return new("graphicsDeviceVendor", device.GraphicsDeviceVendor);
        yield return new("graphicsDeviceVersion", device.GraphicsDeviceVersion);
        yield return new("graphicsDeviceType", device.GraphicsDeviceType);
    }

    public virtual (byte[] Archive, string FileName) GetData()
    {
        using var packed = new MemoryStream();
        using (var archive = new ZipArchive(packed, ZipArchiveMode.Create))
        {
            foreach (var name in folder.Names(settings.SourceFolder))
            {
                var entry = Path.GetRelativePath(folder.PathOf(settings.SourceFolder), folder.PathOf(name)).Replace('\\', '/');
                if (entry.StartsWith('.') || Secrets.Holds(name)) continue;
                if (entry.EndsWith(".log", StringComparison.Ordinal))
                {
                    PackLog(folder.PathOf(name), archive, entry);
                    continue;
                }
                if (Read(name) is not { } bytes || WithoutNames(WithoutSecrets(bytes)) is not { } rest) continue;
                using var target = archive.CreateEntry(entry).Open();
                target.Write(rest);
            }
        }
        return (packed.ToArray(), settings.FileNameWithoutExtension + ".zip");
    }

    /// <summary>
    /// Returns null for an unreadable file. It may be the reason for the report, so the report must not fail because of it.
    /// </summary>
    private byte[]? Read(string name)
    {
        try
        {
            return folder.Read(name);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>
    /// Packs a log line by line, since it may be too large for the memory. Replaces the path of the home folder, which contains the name of
    /// the user on most devices.
    /// </summary>
    private static void PackLog(string path, ZipArchive archive, string entry)
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        try
        {
            // Share the file, because the game is still writing to it.
            using var log = new StreamReader(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete));
            using var target = new StreamWriter(archive.CreateEntry(entry).Open()) { NewLine = "\n" };
            while (log.ReadLine() is { } line) target.WriteLine(home.Length > 1 ? line.Replace(home, "~", StringComparison.OrdinalIgnoreCase) : line);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Send the report without this log.
        }
    }

    /// <summary>Removes the names of children. A file without any stays the same, byte by byte.</summary>
    private static byte[]? WithoutNames(byte[]? bytes)
    {
        if (bytes is null) return null;
        var text = Encoding.UTF8.GetString(bytes);
        var rest = Redaction.Redact(text);
        return rest == text ? bytes : Encoding.UTF8.GetBytes(rest);
    }

    private static bool Holds(byte[] bytes, string text) => bytes.AsSpan().IndexOf(Encoding.UTF8.GetBytes(text)) >= 0;

    /// <summary>
    /// Removes secrets from a storage. Returns null, which leaves the file out, if it contains a secret but can't be parsed.
    /// </summary>
    private byte[]? WithoutSecrets(byte[] bytes)
    {
        if (!DiagnosticsFolderSettings.SecretKeys.Any(key => Holds(bytes, key))) return bytes;
        try
        {
            using var reader = new JsonTextReader(new StreamReader(new MemoryStream(bytes))) { DateParseHandling = DateParseHandling.None };
            var storage = JObject.Load(reader);
            if (storage["dataKeys"] is not JArray keys || storage["dataValues"] is not JArray values) return null;
            for (var i = keys.Count - 1; i >= 0; i--)
            {
                if (!DiagnosticsFolderSettings.SecretKeys.Contains((string?)keys[i])) continue;
                keys.RemoveAt(i);
                if (i < values.Count) values.RemoveAt(i);
            }
            return Encoding.UTF8.GetBytes(storage.ToString(Formatting.None));
        }
        catch (Exception exception) when (exception is JsonException or ArgumentException)
        {
            return null;
        }
    }
}
