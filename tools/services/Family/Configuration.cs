namespace Pawnhollow.LocalServices;

/// <summary>What can be changed in the games of the family without a new release.</summary>
internal sealed class Configuration : IPart
{
    public void Map(IEndpointRouteBuilder routes) => routes.MapGet("configuration", (HttpRequest request) =>
    {
        var files = $"{request.Scheme}://{request.Host}/files/";
        return new Dictionary<string, object>
        {
            ["result"] = new { message = "OK", code = 0 },
            ["Content"] = new Dictionary<string, object>
            {
                ["mobile.kids.launchpad_seasonality"] = new
                {
                    ID = "winter",
                    background_animation = files + "season.json",
                    sky_layer_top_color = "#6fa3c8",
                    sky_layer_bottom_color = "#dcebf3",
                    sea_layer_color = "#3f7ea1",
                    audio_file = files + "season.mp3",
                    app_icon = "",
                },
                ["mobile.family.app_icons"] = new { SplitToolEntry = "mobile.family.app_icons", folder = files, chess = "icon-chess.png" },
                ["mobile.family.experiment_welcome"] = "b",
            },
        };
    });
}
