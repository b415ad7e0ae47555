using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>A picture of a game, as high as its row, with its own aspect ratio. Pops up when it is loaded.</summary>
internal sealed class LaunchpadScreenshot : Element
{
    private const double PopTime = 0.2;
    private const double Timeout = 10;

    /// <summary>Download limit in bytes. A row of small pictures needs no larger ones.</summary>
    private const int Largest = 4 << 20;

    private readonly CancellationTokenSource end = new();
    private readonly Image image = new() { Touchable = false };
    private Picture? loaded;

    [Inject] private readonly WebRequests web = null!;
    [Inject] private readonly BackendSettings backend = null!;

    public LaunchpadScreenshot(float height) : base("picture")
    {
        (IsFree, Opacity) = (true, 0);
        this.High(height).Holding(
            new Image("apps/paper#shot") { Touchable = false }.Fill(), new Group("Window") { Rounding = 15, Touchable = false }.Holding(image.Fill()));
    }

    /// <summary>Shows a picture and adapts the width to it.</summary>
    public void Show(Picture picture)
    {
        (IsFree, Opacity, image.Picture) = (false, 1, picture);
        this.Wide(Height * picture.Box.Width / picture.Box.Height);
    }

    /// <summary>
    /// Downloads a picture from the file server. It is not cached like the files of <see cref="RemoteFileService"/>, because it can
    /// change under the same name. A failure is only logged.
    /// </summary>
    public async Task LoadImageFromWeb(string id)
    {
        try
        {
            var request = new HttpRequestMessage(HttpMethod.Get, backend.Addresses.Files + id);
            var answer = await web.Send(request, Timeout, token: end.Token, largest: Largest);
            loaded = await Work(() => Game.Display.Pictures.Read(id, answer.Bytes));
            Show(loaded);
            await Tween(PopTime, Ease.BackOut, t => GameObject.Scale = new Vector2(Math.Max(t, 0.01f)));
        }
        catch (Exception exception) when (exception is WebRequestException or FormatException)
        {
            Game.Log.Warn($"Could not load the picture {id} of a game: {exception.Message}");
        }
    }

    protected override void OnDestroyed()
    {
        end.Cancel();
        end.Dispose();
        loaded?.Dispose();
    }
}
