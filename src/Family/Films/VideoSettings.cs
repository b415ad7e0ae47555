namespace Pawnhollow.Family;

/// <summary>Where to find a film for parents, in one or more aspect ratios.</summary>
public sealed record VideoSettings
{
    public IReadOnlyList<VideoSetting> Settings { get; init; } = [];

    /// <summary>Whether the film ships with the game and needs no connection.</summary>
    public bool UseEmbeddedVideo { get; init; }

    /// <summary>Link to the subtitles of an external film.</summary>
    public string HttpLiveStreamingLink { get; init; } = "";

    /// <summary>Returns the film with the closest aspect ratio (width / height); the first one if several are equally close.</summary>
    public VideoSetting? GetClosestVideoSettingToRatio(float ratio) => Settings.MinBy(setting => Math.Abs(ratio - setting.Ratio));
}
