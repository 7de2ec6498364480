namespace Vela.Client.Tests.Resources;

public class ContentTests
{
    [Test]
    public void ALayoutComesWithItsNamesAndSprites()
    {
        AssetManager.Init();
        var panel = AssetManager.Spawn("SamplePanel", "UI/Panel/SamplePanel")!;
        var binds = panel.Get<UICommonBind>()!;
        Assert.Multiple(() =>
        {
            Assert.That(binds.Get<Button>("Btn_Sure")!.Get<Image>()!.sprite!.border, Is.Not.EqualTo(Vector4.Zero));
            Assert.That(binds.Get<SceneObject>("Items")!.transform.childCount, Is.EqualTo(5));
            Assert.That(binds.Get<Text>("Btn_Sure"), Is.Null);
        });
        EngineObject.DestroyNow(panel);
    }
}
