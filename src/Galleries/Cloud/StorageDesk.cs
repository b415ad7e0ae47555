using System.Globalization;
using Pawnhollow.Sync;

namespace Pawnhollow.Galleries;

/// <summary>Uploads and downloads a picture, with one button per storage request, and shows the responses.</summary>
internal sealed class StorageDesk : Group, IProgress<float>
{
    private const string FileName = "coin.svg";
    private const int MaxLines = 17;

    private readonly Queue<string> lines = [];
    private readonly Label output =
        new(fontSize: 22, name: "answers") { UsesTextFont = true, Align = TextAlign.Left, Colour = InterfaceColours.Cream };
    private readonly Toggle isOlder = new(name: "older");

    /// <summary>Version of the file in the last response. Sent with changes, so that the storage can detect conflicts.</summary>
    private string identifier = "";
    private string? folder;

    [Inject] private readonly FamilyTrial family = null!;

    public StorageDesk() : base("Desk")
    {
        this.Holding(
            new Column(14, "Requests")
            {
                MakeButton("Create", Create), MakeButton("Upload", Upload), MakeButton("Download", Download),
                MakeButton("Peek", Peek), MakeButton("List", List), MakeButton("Delete", Delete),
                new Row(12) { isOlder, new Label("Files inside JSON", 22) },
            }.Sized(300, 600).At(Anchor.Left, 50, 0),
            new Image("panel").Sized(840, 600).At(Anchor.Right, 50, 0).Holding(output.Fill(40, 34, 40, 34)));
    }

    private ICloudStorageService Storage => family.ClientOf(isOlder.Value);

    private string Path => $"{folder}/{FileName}";

    private byte[] Picture => File.ReadAllBytes(System.IO.Path.Combine(Game.Settings.AssetsFolder, "art", "items", FileName));

    void IProgress<float>.Report(float value) => AddLine($"Progress: {value.ToString("P0", CultureInfo.InvariantCulture)}");

    protected override void OnStarted() => AddLine(family.IsOnline
        ? "The first button asks you to sign in."
        : "Start it with --services=out/services/services.json, while tools/services runs.");

    private static Dictionary<string, string> MakeMetadata(int first) =>
        Enumerable.Range(first, 3).ToDictionary(number => $"additionalprop{number}", number => $"string{number}");

    private Button MakeButton(string what, Func<Task> request) =>
        new Button("answer-gold", text: what, name: what.ToLowerInvariant(), clicked: () => _ = Run(async () =>
    {
        if (!family.IsOnline) return;
        lines.Clear();
        try
        {
            folder ??= await FindFolder();
            AddLine($"{what} {Path}");
            await request();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            AddLine($"Failed: {exception.Message}");
        }
    })).Sized(260, 68);

    /// <summary>Returns a test folder of the first profile, so that existing files stay unchanged. Signs in first if necessary.</summary>
    private async Task<string> FindFolder()
    {
        if (!family.Login.LoggedIn)
        {
            AddLine("Log in on the page that has opened in your browser.");
            await family.Login.Login();
        }
        var children = await family.Children.Synchronize();
        return family.StorageOf(children[0]).GetCloudResourcePath("gallery");
    }

    private async Task Create() => ShowMetadata(await Storage.Create(new() { File = Picture, Metadata = MakeMetadata(1) }, Path));

    private async Task Upload() =>
        ShowMetadata(await Storage.Update(new() { Identifier = identifier, File = Picture, Metadata = MakeMetadata(4) }, Path, this));

    private async Task Download()
    {
        var read = await Storage.Read(Path, this);
        AddLine($"File: {read.File.Length} bytes");
        ShowMetadata(read);
    }

    private async Task Peek() => ShowMetadata(await Storage.GetMetadata(Path));

    private async Task List()
    {
        foreach (var (path, notes) in (await Storage.GetMetadataList()).Inventory) AddLine($"{path}: {notes.Metadata.Count} notes");
    }

    private async Task Delete()
    {
        await Storage.Delete(Path, identifier);
        AddLine("The file was deleted.");
    }

    private void ShowMetadata(IMetadataHolder response)
    {
        identifier = response.GetIdentifier();
        foreach (var (name, value) in response.Metadata) AddLine($"   {name} : {value}");
    }

    private void AddLine(string line)
    {
        if (lines.LastOrDefault() == line) return;
        lines.Enqueue(line);
        if (lines.Count > MaxLines) lines.Dequeue();
        output.Text = string.Join('\n', lines);
    }
}
