using System.Net.Http;
using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>A picture of a game, as high as its row and as wide as it is. It pops up once it is here; until then nothing is seen of it.</summary>
internal sealed class LaunchpadScreenshot : Element
{
    private const double PopTime = 0.2;
    private const double Timeout = 10;

    /// <summary>In bytes. A row of small pictures needs no larger one.</summary>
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

    /// <summary>Shows a picture that ships.</summary>
    public void Show(Picture picture)
    {
        (IsFree, Opacity, image.Picture) = (false, 1, picture);
        this.Wide(Height * picture.Box.Width / picture.Box.Height);
    }

    /// <summary>
    /// Fetches a picture from where the family keeps its files, each time anew: unlike those that <see cref="RemoteFileService"/> keeps, it
    /// changes under the same name. One that does not come is a line in the log.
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
            Game.Log.Warn($"One picture less: {exception.Message}");
        }
    }

    protected override void OnDestroyed()
    {
        end.Cancel();
        end.Dispose();
        loaded?.Dispose();
    }
}
