/*
 * Turns a parent's words into a letter with details of the app, the device and the account, and
 * hands it to an outbox that delivers it through the feedback sender. Start has to run before
 * Send, because it creates the outbox.
 */
using System.Globalization;

namespace Pawnhollow.Family;

/// <summary>
/// Sends feedback from parents to the developers. The parent has been thanked already, so a message that fails is sent again later.
/// </summary>
public sealed class FeedbackOutbox(IFeedbackMessageSender sender, FamilyLoginAccessController login, DeviceInfo device, AppInfo app, BackendSettings backend,
    Game game, RoutineScope routineScope) : IStartable
{
    private Outbox<Letter>? outbox;

    public void Start()
    {
        // Offline, the outbox stays null, and Send then builds a letter that is neither stored nor
        // sent.
        if (backend.IsOffline) return;
        // "review" is only the topic that the sender writes to the log; the form field of that
        // name is filled in Send.
        outbox = new Outbox<Letter>($"{backend.KeyOf("unsentWords")}.json", letter => sender.SendMessage(letter.Fields, "review"), game, routineScope);
        // Tries letters that are still waiting from an earlier run.
        outbox.Send();
    }

    public void Send(string words)
    {
        // The details are fixed when the parent writes, so a letter that is delivered after an
        // update still names the app version it was written in.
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
        // Without a signed-in user the field is left out entirely, not sent empty.
        if (login.CurrentUserId is { Length: > 0 } user) letter.Fields["TUserID"] = user;
        outbox?.Add(letter);
    }

    [Stored("Letter")]
    private sealed class Letter
    {
        /// <summary>Form fields, in the order that the service expects.</summary>
        [Stored("fields")] public Dictionary<string, string> Fields { get; set; } = [];
    }
}
