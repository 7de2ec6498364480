/*
 * Lists the flags of the night city with the guilds that hold them, and sends help to the one that
 * an official taps. OnOpen takes a sign from the pool for each fitting row of BattleBuildingData,
 * shows the holders already known, and asks the server for newer ones. The answer comes back
 * through MessageHandler.SceneFlagCallBack, which runs ShowGuilds again. OnLeave takes the handler
 * off and returns the signs, so the two must stay in step.
 */
namespace Vela.Client;

/// <summary>An official chooses the flag to which help is sent.</summary>
public sealed class OfficialSkillSelectPanel : PanelLogic
{
    const string FlagPool = PoolManagerUtils.PoolKey.Prefab_FlagItem;
    const int First = 1, Second = 2;

    /// <summary>
    /// The signs on loan from the pool, with the row that each stands for. Filled in OnOpen and
    /// emptied in OnLeave.
    /// </summary>
    readonly List<(SceneObject Sign, BattleBuilding Place)> _flags = [];
    SceneObject Flag01 = null!, prefabContainer = null!;

    public override void OnInit()
    {
        base.OnInit();
        (Flag01, prefabContainer) = (sceneObject.FindRecursively("Flag01")!, sceneObject.FindRecursively("prefabContainer")!);
        BindButton(GetButton("CloseBtn"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Without the table the list stays empty and the panel still opens.
        foreach (var building in TemplateManager.GetTemplateData<BattleBuildingData>()?.GetAll() ?? [])
            if (building.BuildingType is First or Second && AssetManager.Spawn(FlagPool, Flag01) is { } flag)
            {
                _flags.Add((flag, building));
                flag.transform.AttachTo(prefabContainer.transform);
                flag.SetActive(true);
                // The ID is a text in the table, but PlayOfficialSkill accepts an int and ignores
                // anything else, hence the parsing. The request goes through the main panel
                // because that also hides its button for the attacked flag.
                BindButton(flag.FindChild<Button>("flagIcon"), () =>
                {
                    Role?.mPlayerMainPanel.Alive()?.PlayOfficialSkill([TemplateUtilTools.IntParse(building.ID)]);
                    HideSelf();
                });
            }
        // The handler is in place before the question is sent, so the answer can't be missed. In
        // between, ShowGuilds fills the signs from the last known holders, which keeps them from
        // showing what was left on them in the pool.
        MessageHandler.SceneFlagCallBack += ShowGuilds;
        ShowGuilds();
        MessageHandler.QuerySceneFlag();
    }

    void ShowGuilds()
    {
        foreach (var (sign, place) in _flags)
        {
            sign.FindChild<Text>("name")!.text = Local(place.Name);
            // The dictionary is keyed by number, so the text ID is parsed here too. A place
            // without an entry gets the general text.
            sign.FindChild<Text>("guild")!.text = MessageHandler.sceneFlagDic.TryGetValue(TemplateUtilTools.IntParse(place.ID), out var flag) ? flag.guildName : Local("NightCityOccGuild");
        }
    }

    protected override void OnLeave()
    {
        // The delegate is static: left in place, it would keep the closed panel in memory and run
        // it again at the next answer.
        MessageHandler.SceneFlagCallBack -= ShowGuilds;
        foreach (var (sign, _) in _flags)
            AssetManager.Despawn(sign);
        // Emptied after the return, so that the next opening neither writes to these signs nor
        // returns them twice.
        _flags.Clear();
    }
}
