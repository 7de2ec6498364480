/*
 * Shows the level of the world and the experience bonus of the role. ShowWorldLevel starts
 * listening and requests the level, the two handlers write what comes, and HideWorldLevel has to
 * end both subscriptions.
 */
namespace Vela.Client;

public partial class RoleInfoPanel // how far the world has come, and what that gives to those behind
{
    SceneObject page_WorldLv = null!;
    UIText txt_worldLv = null!, txt_expAdd = null!;

    partial void InitWorldLevel()
    {
        (page_WorldLv, txt_worldLv, txt_expAdd) = (bind_Info.Get<SceneObject>("page_WorldLv")!, bind_Info.Get<UIText>("txt_worldLv")!, bind_Info.Get<UIText>("txt_expAdd")!);
        bind_Info.Get<Button>("btn_worldLv")?.onClick.Add(() => page_WorldLv.SetActive(true));
        bind_Info.Get<Button>("btn_CloseWorldLv")?.onClick.Add(() => page_WorldLv.SetActive(false));
    }

    partial void ShowWorldLevel()
    {
        page_WorldLv.SetActive(false);
        BindPropManager.BindProp(ObjectManager.mRole, "LvDiffExpRatio", OnExpAddChange, FirstCall: true);
        // Listening comes before the request, so that the answer can't be missed.
        MessageHandler.OnWorldLevelChanged.AppendCalls(OnWorldLevelChange);
        MessageHandler.OnRequestWorldLevel();
    }

    partial void HideWorldLevel()
    {
        BindPropManager.UnBindProp(ObjectManager.mRole, "LvDiffExpRatio", OnExpAddChange);
        MessageHandler.OnWorldLevelChanged.RemoveCalls(OnWorldLevelChange);
    }

    void OnWorldLevelChange(Args? args)
    {
        // Arguments that don't begin with an int leave the old text.
        if (args is [int level, ..])
            txt_worldLv.text = level.ToString();
    }

    void OnExpAddChange(IGameSceneObject? role)
    {
        // Stays 0 without a role; a ratio of 0.25 is shown as 25%.
        var ratio = 0f;
        role?.QueryPropFloat("LvDiffExpRatio", ref ratio);
        txt_expAdd.text = $"{ratio * 100:F0}%";
    }
}
