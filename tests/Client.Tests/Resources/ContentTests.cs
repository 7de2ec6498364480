/*
 * Checks the content that AssetManager loads: one panel is spawned and its bound parts are read,
 * and the badges of the panels are compared with the flags listed in the RPDataList config. Each
 * test calls AssetManager.Init itself, so either can run alone.
 */
using Vela.RedPoint;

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
            // Btn_Sure is bound as a Button, so asking for it as a Text must give null and not
            // throw.
            Assert.That(binds.Get<Text>("Btn_Sure"), Is.Null);
        });
        EngineObject.DestroyNow(panel);
    }

    /// <summary>One that isn't in the tree would never light.</summary>
    [Test]
    public void EveryBadgeOfAPanelIsInTheTree()
    {
        AssetManager.Init();
        var tree = (RedPointDataList)AssetManager.Load("Configs/RPDataList", AssetManager.TYPERES.ETE_ACTION)!;
        var known = tree.RPDataList.Select(static badge => badge.uniqueFlag).ToHashSet();
        var badges = new List<RedPointAgent>(); // in a panel; parts that lie elsewhere have none
        foreach (var folder in Directory.GetDirectories("content", "layouts", SearchOption.AllDirectories))
            foreach (var file in Directory.GetFiles(folder, "*.xml"))
                (AssetManager.Load($"UI/Panel/{Path.GetFileNameWithoutExtension(file)}", AssetManager.TYPERES.ETE_PREFAB) as SceneObject)?.GetAll(badges, children: true, inactive: true);
        // An empty flag is left out, so a badge that names none passes.
        var missing = badges.Select(static badge => badge.uniqueFlag).Where(flag => flag != "" && !known.Contains(flag));
        Assert.That(missing, Is.Empty);
    }
}
