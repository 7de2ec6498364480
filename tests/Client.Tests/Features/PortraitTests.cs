/*
 * The tests follow a chosen portrait from the host's photo picker through the uploader to the
 * HeadPhoto of the role on the server. The setup swaps both the picker and the uploader and makes
 * a first choice, whose upload then hangs until Arrive lets it finish. Meanwhile each test changes
 * something: the role's room, the choice, the uploader's luck or the role itself. PutBack undoes
 * the swaps, which are global.
 */
using static Vela.Client.Tests.UI.GamePanels;

namespace Vela.Client.Tests.Features;

public class PortraitTests : InWorldTests
{
    sealed class SlowUploader(string? address) : VelaGameUploader
    {
        public bool IsThere;

        /// <summary>
        /// Waits a frame at a time until IsThere is set. Without an address it ends and doesn't
        /// call done, which is how a failed upload looks here.
        /// </summary>
        public override IEnumerator UploadFile(string filePath, Action<string>? done)
        {
            while (!IsThere)
                yield return null;
            if (address is not null)
                done!(address);
        }
    }

    Func<Args, object?>? _photos;
    SlowUploader _uploader = null!;

    string Photo => ServerRole.Object.Text("HeadPhoto");

    [SetUp]
    public void ChoosePhoto()
    {
        _game.Server.World.Uploads.Host = "https://files.test";
        // Exchange hands back the handler that was there before; PutBack needs it.
        _photos = HostBridge.Exchange(HostBridge.Photos, "cropPhoto", static _ =>
        {
            HostBridge.Send("OnPortraitCallback", "0;portrait.png");
            return null;
        });
        UploadUtils.uploader = _uploader = new(_game.Server.World.Uploads.Keep([1, 2, 3], "ann"));
        UIManager.CreatePanel<PersonalSettingPanel>();
        _game.RunUntil(static () => UIManager.GetPanelScript<PersonalSettingPanel>() is { isShowing: true });
        Choose();
    }

    void Choose()
    {
        UIManager.GetPanelScript<PersonalSettingPanel>()!.uiComBind!.Get<Button>("SelectPhote")!.onClick.Raise();
        _game.Run(.1);
    }

    [TearDown]
    public void PutBack()
    {
        HostBridge.Exchange(HostBridge.Photos, "cropPhoto", _photos);
        UploadUtils.uploader = new();
        _game.TakeErrors(); // no service is told of photos here
    }

    void Arrive()
    {
        // A role that is still entering must be ready first, or the photo would come before there
        // is anybody to receive it.
        _game.RunUntil(static () => ObjectManager.mRole is { IsRoleReady: true });
        _uploader.IsThere = true;
        _game.Run(.5);
    }

    [Test]
    public void AnUploadGoesOnWhileItsRoleTravels()
    {
        var before = Role;
        const int village = 11;
        var room = _game.Server.World.Room(village, 1);
        ServerRole.Enter(room, new(0, 0));
        _game.RunUntil(() => ObjectManager.mRole != before);
        Arrive();
        Assert.That(_game.Server.World.Uploads.Has(Photo), Photo);
    }

    [Test]
    public void TheLastChoiceCountsWhenAnEarlierPhotoComesLate()
    {
        var last = _game.Server.World.Uploads.Keep([4, 5, 6], "ann");
        // The setup's upload still hangs on _uploader, so this second choice overtakes it. Arrive
        // then lets the first one finish late, and it must not replace the newer address.
        UploadUtils.uploader = new SlowUploader(last) { IsThere = true };
        Choose();
        _game.RunUntil(() => Photo == last);
        Arrive();
        Assert.That(Photo, Is.EqualTo(last));
    }

    [Test]
    public void ThePlayerHearsOfAPhotoThatDidNotArrive()
    {
        SystemText.DestroyNoneInfos(); // the tests before told the same
        UploadUtils.uploader = new SlowUploader(null) { IsThere = true };
        Choose();
        _game.RunUntil(static () => Told.Contains("Your picture didn't arrive."));
    }

    [Test]
    public void APhotoIsNobodyElses()
    {
        _game.Login.ExitRole();
        _game.RunUntil(() => _game.Stage == LoginLauncher.LoginStage.ChooseRole);
        _game.CreateRole("Bea");
        _game.RunUntil(() => _game.InWorldAs == "Bea");
        Arrive();
        Assert.That(Photo, Is.Empty);
    }
}
