using System.Globalization;

namespace Pawnhollow.Family;

/// <summary>
/// Brings what parents write to those who make the game. The parent has been thanked for it already, so words that do not arrive are sent again
/// later.
/// </summary>
public sealed class ParentsWords(IFeedbackMessageSender sender, FamilyLoginAccessController login, DeviceInfo device, AppInfo app, BackendSettings backend,
    Game game, RoutineScope routineScope) : IStartable
{
    private Outbox<Letter>? outbox;

    public void Start()
    {
        if (backend.IsOffline) return;
        outbox = new Outbox<Letter>($"{backend.KeyOf("unsentWords")}.json", letter => sender.SendMessage(letter.Fields, "review"), game, routineScope);
        outbox.Send();
    }

    public void Send(string words)
    {
        var letter = new Letter
        {
            Fields = new()
            {
                ["review"] = words,
                ["app"] = app.BundleId ?? "",
                ["appVersion"] = app.Version ?? "",
                ["os"] = device.OperatingSystem,
                ["deviceModel"] = device.Model,
                ["deviceName"] = device.Name,
                ["processorType"] = device.ProcessorType,
                ["systemMemorySize"] = device.SystemMemorySize.ToString(CultureInfo.InvariantCulture),
                ["graphicsMemorySize"] = device.GraphicsMemorySize.ToString(CultureInfo.InvariantCulture),
                ["graphicsDeviceName"] = device.GraphicsDeviceName,
                ["graphicsDeviceVendor"] = device.GraphicsDeviceVendor,
                ["graphicsDeviceVersion"] = device.GraphicsDeviceVersion,
                ["graphicsDeviceType"] = device.GraphicsDeviceType,
            },
        };
        if (login.CurrentUserId is { Length: > 0 } user) letter.Fields["TUserID"] = user;
        outbox?.Add(letter);
    }

    [Stored("Letter")]
    private sealed class Letter
    {
        /// <summary>What is told, each under its name, in the order of the service.</summary>
        [Stored("fields")] public Dictionary<string, string> Fields { get; set; } = [];
    }
}
