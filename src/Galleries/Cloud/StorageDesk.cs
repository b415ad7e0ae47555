using System.Globalization;
using Pawnhollow.Core;
using Pawnhollow.Engine;
using Pawnhollow.Sync;

namespace Pawnhollow.Galleries;

/// <summary>Uploads and downloads a picture, with one button per storage request, and shows the responses.</summary>
internal sealed class StorageDesk : Group, IProgress<float>
{
    private const string FileName = "coin.svg";
    private const int MaxLines = 17;

    private readonly Queue<string> lines = [];
    private readonly Label answers = new(fontSize: 22, name: "answers") { FontName = "HollowRound-Medium", Align = TextAlign.Left, Colour = InterfaceColours.Cream };
    private readonly Toggle isOlder = new(name: "older");

    /// <summary>The last known version of the file.</summary>
    private string identifier = "";
    private string? folder;

    [Inject] private readonly FamilyTrial family = null!;

    public StorageDesk() : base("Desk")
    {
        this.Holding(
            new Column(14, "Requests")
            {
                Ask("Create", Create), Ask("Upload", Upload), Ask("Download", Download), Ask("Peek", Peek), Ask("List", List), Ask("Delete", Delete),
                new Row(12) { isOlder, new Label("Files inside JSON", 22) },
            }.Sized(300, 600).At(Anchor.Left, 50, 0),
            new Image("panel").Sized(840, 600).At(Anchor.Right, 50, 0).Holding(answers.Fill(40, 34, 40, 34)));
    }

    private ICloudStorageService Storage => family.ClientOf(isOlder.Value);

    private string Path => $"{folder}/{FileName}";

    private byte[] Picture => File.ReadAllBytes(System.IO.Path.Combine(Game.Settings.AssetsFolder, "art", "items", FileName));

    void IProgress<float>.Report(float value) => Say($"Progress: {value.ToString("P0", CultureInfo.InvariantCulture)}");

    protected override void OnStarted() => Say(family.IsOnline
        ? "The first button asks you to sign in."
        : "Start it with --services=out/services/services.json, while tools/services runs.");

    private static Dictionary<string, string> Notes(int first) => Enumerable.Range(first, 3).ToDictionary(number => $"additionalprop{number}", number => $"string{number}");

    private Button Ask(string what, Func<Task> request) => new Button("answer-gold", text: what, name: what.ToLowerInvariant(), clicked: () => _ = Run(async () =>
    {
        if (!family.IsOnline) return;
        lines.Clear();
        try
        {
            folder ??= await FindFolder();
            Say($"{what} {Path}");
            await request();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Say($"Failed: {exception.Message}");
        }
    })).Sized(260, 68);

    /// <summary>Finds a separate folder for each profile. Existing files are not changed.</summary>
    private async Task<string> FindFolder()
    {
        if (!family.Login.LoggedIn)
        {
            Say("Look into your browser.");
            await family.Login.Login();
        }
        var children = await family.Children.Synchronize();
        return family.StorageOf(children[0]).GetCloudResourcePath("gallery");
    }

    private async Task Create() => Keep(await Storage.Create(new() { File = Picture, Metadata = Notes(1) }, Path));

    private async Task Upload() => Keep(await Storage.Update(new() { Identifier = identifier, File = Picture, Metadata = Notes(4) }, Path, this));

    private async Task Download()
    {
        var read = await Storage.Read(Path, this);
        Say($"File: {read.File.Length} bytes");
        Keep(read);
    }

    private async Task Peek() => Keep(await Storage.GetMetadata(Path));

    private async Task List()
    {
        foreach (var (path, notes) in (await Storage.GetMetadataList()).Inventory) Say($"{path}: {notes.Metadata.Count} notes");
    }

    private async Task Delete()
    {
        await Storage.Delete(Path, identifier);
        Say("It is gone.");
    }

    private void Keep(IMetadataHolder answer)
    {
        identifier = answer.GetIdentifier();
        foreach (var (name, value) in answer.Metadata) Say($"   {name} : {value}");
    }

    private void Say(string line)
    {
        if (lines.LastOrDefault() == line) return;
        lines.Enqueue(line);
        if (lines.Count > MaxLines) lines.Dequeue();
        answers.Text = string.Join('\n', lines);
    }
}
