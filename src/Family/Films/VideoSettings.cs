namespace Pawnhollow.Family;

/// <summary>A film for parents, in as many shapes as there are.</summary>
public sealed record VideoSettings
{
    public IReadOnlyList<VideoSetting> Settings { get; init; } = [];

    /// <summary>Whether it ships with the game and needs no connection.</summary>
    public bool UseEmbeddedVideo { get; init; }

    /// <summary>Leads to the subtitles of one that comes from outside.</summary>
    public string HttpLiveStreamingLink { get; init; } = "";

    /// <summary>The one whose shape is nearest to this width by height; the first of several.</summary>
    public VideoSetting? GetClosestVideoSettingToRatio(float ratio) => Settings.MinBy(setting => Math.Abs(ratio - setting.Ratio));
}
