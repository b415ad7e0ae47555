/*
 * Runs a whole film inside the opening animation of a sheet: AnimateIn awaits Watch, which picks,
 * loads and plays the film, and then closes the sheet. Meanwhile LateUpdate reads the shared
 * player field each frame to drive the subtitles, the skip button and the waiting sign. Skip can
 * ask for an earlier close. A film that fails is logged and answered with a question, after which
 * the sheet closes as usual.
 */
using System.Globalization;
using System.Numerics;
using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>
/// Shows a film with subtitles to parents, and closes at its end. With a mouse, the skip button is always visible. On touchscreens it
/// appears after two taps with four fingers, so that children don't skip the film by accident.
/// </summary>
/// <example><code>await screens.Show(new VideoScreen());</code></example>
public sealed class VideoScreen : Sheet
{
    private static readonly SKColor Paper = new(0xff, 0xf6, 0xe0);

    private readonly VideoSettings? given;
    private readonly Group stage = new("Stage");
    private readonly SubtitleDisplayer subtitles = new();
    private readonly Group bud = new Group("Waiting") { new PrimaryButton(ring: 124) { Locked = true }.At(Anchor.Middle) };
    private readonly Button skip;
    /// <summary>
    /// Null until loading has succeeded, and still null after a failed load. LateUpdate takes null
    /// as a reason to show the waiting sign and to allow leaving.
    /// </summary>
    private VideoPlayer? player;
    private bool isSkippable;

    [Inject] private readonly VideoSettings usual = null!;
    [Inject] private readonly VideoLoader loader = null!;
    [Inject] private readonly InternetGate gate = null!;
    [Inject] private readonly LocaleManager locales = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    /// <param name="settings">The film; null for the one about this game.</param>
    public VideoScreen(VideoSettings? settings = null) : base("Film")
    {
        given = settings;
        skip = new Button(icon: "go-on", clicked: Skip, name: "skip").At(Anchor.TopRight, 28, 27).Faded(0);
        subtitles.For(
            one => Placed(one, 1000, Anchor.Bottom, 28), one => Placed(one, 840, Anchor.Bottom, 28), one => Placed(one, 640, Anchor.Middle, -300));
        Page.Holding(new DimLayer { Colour = Paper }, bud.Faded(0), stage, subtitles, skip);
        // The taps count only while the film plays. Once set, isSkippable stays true for the life
        // of this screen.
        GameObject.Add(new VideoSkipCheatDetector(() => player is { IsPlaying: true }, () => isSkippable = true));
    }

    /// <summary>Duration of each fade, in seconds.</summary>
    public double FadeTime { get; init; } = 0.3;

    protected override float MusicVolume => 0;

    /// <summary>Does nothing, because a touch must not end the film.</summary>
    protected override void OnTapOutside()
    {
    }

    protected override void Escape() => Skip();

    protected override async Task AnimateIn()
    {
        Page.Opacity = 0;
        await Watch(given ?? usual);
        Close();
    }

    protected override Task AnimateOut() => Page.FadeTo(0, FadeTime).Completed();

    protected override void LateUpdate()
    {
        base.LateUpdate();
        if (!IsOpen) return;
        if (player is { IsPlaying: true }) subtitles.UpdateForTime(player.Elapsed);
        // Without a player the film is still loading or has failed: parents can leave at once.
        skip.Touchable = isSkippable || Game.Input.HasMouse || player is null;
        // Moves by the share of FadeTime that passed: with 0.3 seconds, a frame of 0.03 seconds
        // changes the opacity by 0.1. The clamp stops it at 0 and 1.
        skip.Opacity = Math.Clamp(skip.Opacity + (skip.Touchable ? 1 : -1) * (float)(Game.Clock.RealDelta / FadeTime), 0, 1);
        bud.Opacity = player is null ? Math.Min(1, bud.Opacity + Game.Clock.RealDelta) : 0;
    }

    private static SubtitleDisplayer Placed(SubtitleDisplayer words, float widest, Vector2 anchor, float y)
    {
        words.Widest = widest;
        return words.At(anchor, 0, y);
    }

    private async Task Watch(VideoSettings settings)
    {
        var size = Game.Display.Size;
        var language = locales.CurrentLocaleUI.CultureName;
        // The cast prevents integer division: 1280 x 720 gives about 1.78, not 1.
        var ratio = (float)size.Width / size.Height;
        var setting = settings.GetClosestVideoSettingToRatio(ratio);
        var address = settings.UseEmbeddedVideo ? setting?.EmbeddedVideoPath : setting?.GetURLForLanguageCode(language);
        // An empty list of settings gives a null address. The gate is asked only for external
        // films, as && binds tighter than ||. Returning here lets AnimateIn close the sheet.
        if (string.IsNullOrEmpty(address) || !settings.UseEmbeddedVideo && !await gate.EnsureInternetReachable()) return;
        // Not awaited, so that loading begins during the fade.
        _ = Page.FadeTo(1, FadeTime);
        try
        {
            player = await loader.Load(address, settings.UseEmbeddedVideo, settings.HttpLiveStreamingLink);
            subtitles.Subtitles = player.Subtitles;
            stage.Add(player);
            Game.Display.KeepScreenOn = true;
            _ = player.Faded(0).FadeTo(1, FadeTime);
            await player.Play();
            LogEvent("View Video", ("video_url", player.Address));
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, "video player error");
            // After a failed load player is still null, so LateUpdate would go on raising the
            // sign's opacity behind the question.
            bud.GameObject.Active = false;
            await screens.Show(new Question("ParentsFilm.NotShown"));
        }
        finally
        {
            // Runs after success, failure and cancellation alike, so the screen is not kept on
            // after the film.
            Game.Display.KeepScreenOn = false;
        }
    }

    private void Skip()
    {
        if (IsClosing) return;
        RequestClose();
        // RequestClose need not lead to closing, so IsClosing is read again. Only a film that was
        // cut short while playing is logged as skipped.
        if (!IsClosing || player is not { IsPlaying: true }) return;
        LogEvent("Video Skipped", ("video_duration", Seconds(player.Length)), ("video_skipped_at_time", Seconds(player.Elapsed)));
        LogEvent("View Video", ("video_url", player.Address));

        // The invariant culture keeps the decimal point in every language: 12.5 becomes "12.50".
        static string Seconds(double time) => time.ToString("0.00", CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Property names must differ within an event, since ToDictionary throws on a duplicate.
    /// </summary>
    private void LogEvent(string what, params IEnumerable<(string Name, string Value)> properties) =>
        analytics.LogEvent(what, properties.ToDictionary(one => one.Name, object (one) => one.Value));
}
