using Pawnhollow.Content;
using Pawnhollow.Galleries;

namespace Pawnhollow.Tests;

public sealed class LegacyGalleryTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install, AllGalleries.Install);

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void Legacy_profiles_keep_own_data_when_added_or_removed()
    {
        var scene = game.Load(new FirstChildrenGallery());
        var (tester, profiles) = (scene.Find<LegacyProfileTester>()!, scene.Services.Get<LegacyProfileManager>());
        game.Wait(0.5);
        game.Tap("add");
        game.Wait(0.5);
        game.RunOnMainThread(() => tester.DataSaved.Value = "hello");
        game.Tap("save");
        game.Tap("add place");
        game.Wait(0.5);
        game.SavePicture("first-children");
        Assert.Equal(("ProfileManager: DefaultProfile [PROFILE1] X X", "hello"), (profiles.ToString(), tester.DataSaved.Value));
        game.Tap("use 1 1");
        game.Wait(0.2);
        Assert.Equal("Not valid", tester.DataSaved.Value);
        game.Tap("remove 0");
        game.Tap("remove place");
        game.Wait(0.2);
        Assert.Equal(("ProfileManager: [PROFILE1] X X X", 1u), (profiles.ToString(), profiles.CurrentProfile!.SaveSlotCount));
    }

    [Fact]
    public void Legacy_intro_creates_profile_with_assist_mode()
    {
        var scene = game.Load(new FirstIntroGallery());
        game.Wait(1.5);
        game.SavePicture("first-intro-1");
        game.Tap("validate");
        game.Wait(0.5);
        game.SavePicture("first-intro-2");
        Assert.Equal("There is no name yet.", scene.Find<ProfileMenu>()!.ErrorMessage);
        game.RunOnMainThread(() => scene.Find<ProfileMenu>()!.ProfileName = "Mia");
        game.Tap("assist");
        game.Tap("validate");
        game.Wait(1.5);
        game.SavePicture("first-intro-3");
        foreach (var digit in new ParentDriver(game).ReadGate()) game.Tap($"{digit}");
        game.Wait(1.5);
        game.RunOnMainThread(() => scene.Find<EmailRegistrationView>()!.InputField.Value = "anna");
        game.Tap("validate");
        game.Wait(0.5);
        game.SavePicture("first-intro-4");
        game.RunOnMainThread(() => scene.Find<EmailRegistrationView>()!.InputField.Value = "anna@example.com");
        game.Tap("validate");
        game.Wait(1);
        game.SavePicture("first-intro-5");
        game.Until(() => !scene.IsAlive);
        game.SavePicture("first-intro-6");
        var mia = Assert.Single(game.Game.Scenes.Active!.Services.Get<LegacyProfileManager>());
        Assert.Equal(("Mia", true), (mia.Name, mia.AssistMode));
    }
}
