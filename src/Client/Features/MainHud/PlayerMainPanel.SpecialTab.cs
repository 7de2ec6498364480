namespace Vela.Client;

public partial class PlayerMainPanel // the tab on the left with what a scene has to tell
{
    const string SPECTABPATH = "Main/SpecialTab/";

    /// <summary>Each is a layout in <c>Main/SpecialTab</c> with the class of the same name.</summary>
    public enum SpecialTab
    {
        NULL, TeamArenaSidePanel, InstanceUIPanel, ActivityRankPanel, TrialLandUIPanel, BossListPanel,
        /// <summary>The layout says it all: it has no class.</summary>
        SingleBossSubPanel,
        ExpRaidPanel, UnionRaidPanel,
        /// <summary>Its class is WeddingPartyPanel.</summary>
        WeddingPanel,
        CrazyWarUIPanel, MarryZonePanel, SpecBossListPanel, CrossBossListPanel,
    }

    /// <summary>What shows now.</summary>
    SpecialTab curShowTab;
    /// <summary>What the scene itself shows while nothing else takes its place; its shape sets it, and takes it back.</summary>
    public SpecialTab oriShowTab { get; set; }
    /// <summary>The role, or its team, has only so much time in this place, or to beat somebody.</summary>
    internal bool HasLittleTime => GameSceneManager.IsRing || Role is { bPVP: true }
        || oriShowTab is SpecialTab.InstanceUIPanel or SpecialTab.SingleBossSubPanel or SpecialTab.ExpRaidPanel or SpecialTab.MarryZonePanel or SpecialTab.TrialLandUIPanel;

    static string? ClassOf(SpecialTab tab) => tab switch
    {
        SpecialTab.SingleBossSubPanel => null,
        SpecialTab.WeddingPanel => "WeddingPartyPanel",
        _ => tab.ToString(),
    };

    /// <summary>Shows a tab in place of the tasks, or of another one. Nothing for one without a class, and for one that there isn't.</summary>
    public SubPanelLogic? OpenSpecialTab(SpecialTab tab, Args? args = null)
    {
        CloseSpecialTab(curShowTab);
        var name = tab.ToString();
        if (tab == SpecialTab.NULL || AssetManager.Spawn(name, ResourceDefine.UIPath + SPECTABPATH + name) is not { } shown)
            return null;
        shown.transform.AttachTo(uileftMiddle.Get<SceneObject>("SpecTabParent")!.transform);
        shown.SetActive(true);
        SubPanelLogic? script = null;
        if (ClassOf(tab) is { } className)
        {
            if (Classes.Find(className, typeof(SubPanelLogic)) is { } type)
                script = (SubPanelLogic)shown.Add(type);
            else
                LogHelper.Error($"[Hud] the tab {name} has no class {className}");
        }
        curShowTab = tab;
        SetSpecialTab(shown);
        script?.Init();
        script?.Open(args);
        return script;
    }

    /// <summary>Closes the tab that shows, whichever it is by now.</summary>
    public void CloseSpecialTab(SpecialTab tab)
    {
        if (curShowTab == SpecialTab.NULL && specialActiveGo == null)
            return;
        if (specialActiveGo.Alive() is { } shown)
        {
            if (shown.Get<SubPanelLogic>() is { } script)
            {
                script.Close();
                EngineObject.DestroyNow(script); // the next one who opens it gets a new one
            }
            AssetManager.Despawn(shown);
        }
        curShowTab = SpecialTab.NULL;
        SetSpecialTab(null);
    }

    /// <summary>What took the place of the scene's own tab for a while is over.</summary>
    public void RestoreOriSpecialTab()
    {
        if (Role is null)
            return;
        if (oriShowTab != SpecialTab.NULL)
            OpenSpecialTab(oriShowTab);
        else if (curShowTab != SpecialTab.NULL)
            CloseSpecialTab(curShowTab);
    }

    /// <summary>A part of the tab that shows.</summary>
    public T? GetSpecialTabScript<T>() where T : Component => specialActiveGo.Alive()?.Get<T>();
}
