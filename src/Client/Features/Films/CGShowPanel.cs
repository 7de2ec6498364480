/*
 * Shows one of three title cards during a film: a boss, a scene's name or a person. The first
 * argument picks the card and the second names its texts or pictures; arguments that match no case
 * leave all three hidden. Opening goes straight to Show, while a refresh hides everything first,
 * so that two cards don't stand together.
 */
namespace Vela.Client;

/// <summary>Titles in a film. Opened with what kind it is, and whom or what it names.</summary>
public sealed class CGShowPanel : PanelLogic
{
    const int Boss = 0, Scene = 1, Npc = 2;
    const int NpcPictures = 3;
    const float RevealSeconds = 3, FadeSeconds = 2, MistBelow = .5f;

    SceneObject bossPanel = null!, scenePanel = null!, npcPanel = null!;
    UIImage _sceneName = null!;
    /// <summary>Mist that comes once, where the name of a scene fades.</summary>
    SceneObject? sceneEff;

    public override void OnInit()
    {
        (bossPanel, scenePanel, npcPanel) = (ChildAt("Boss"), ChildAt("Scene"), ChildAt("Npc"));
        _sceneName = scenePanel.FindChild<UIImage>("Name")!;
        sceneEff = _sceneName.sceneObject.FindChild("ECG_Mist");
        sceneEff.Alive()?.transform.SetParent(scenePanel.transform); // the name fades alone
        HideAll();
    }

    public override void OnOpen(Args? showParams) => Show(showParams);

    public override void OnRefresh(Args? showParams)
    {
        HideAll();
        Show(showParams);
    }

    protected override void OnLeave() => HideAll();

    void HideAll()
    {
        // Stops a reveal still running on the name, so that it doesn't go on filling a hidden
        // card.
        Tween.KillAll(_sceneName);
        foreach (var part in (ReadOnlySpan<SceneObject>)[bossPanel, scenePanel, npcPanel])
            part.SetActive(false);
    }

    void Show(Args? showParams)
    {
        switch (showParams)
        {
            case [Boss, var boss, ..]:
                bossPanel.SetActive(true);
                // The part after the slash makes the text key: for boss 7, "Bg/Title" fills
                // Boss/Bg/Title with ShowTitle7.
                foreach (var text in (ReadOnlySpan<string>)["Bg/Title", "Bg/Name", "BgTop/Skill", "BgTop/History"])
                    BindText("Boss/" + text, $"Show{text[(text.IndexOf('/') + 1)..]}{boss}");
                break;
            case [Scene, string sprite, ..]:
                scenePanel.SetActive(true);
                ShowScene(sprite);
                break;
            case [Npc, string picture, ..]:
                npcPanel.SetActive(true);
                // Picture "x" puts x_0, x_1 and x_2 on Name0, Name1 and Name2.
                for (var i = 0; i < NpcPictures; i++)
                {
                    var image = npcPanel.FindChild<UIImage>("Name" + i)!;
                    BindIcon(image, $"{picture}_{i}");
                    image.SetNativeSize();
                }
                break;
        }
    }

    /// <summary>The name of the scene is written, and goes in a mist.</summary>
    void ShowScene(string sprite)
    {
        BindIcon(_sceneName, sprite);
        // An earlier showing faded the name to 0, so it must be made opaque before it is filled
        // again.
        UIAlphaGroup.SetAlpha(_sceneName.sceneObject, 1);
        _sceneName.fillAmount = 0;
        _sceneName.FillTo(1, RevealSeconds).OnEnd(() => UIAlphaGroup.FadeOut(_sceneName.sceneObject, 1, 0, FadeSeconds, alpha =>
        {
            if (alpha > MistBelow || sceneEff == null)
                return;
            sceneEff.SetActive(true);
            // The fade reports its alpha repeatedly; forgetting the mist keeps later reports from
            // starting it again.
            sceneEff = null;
        }));
    }
}
