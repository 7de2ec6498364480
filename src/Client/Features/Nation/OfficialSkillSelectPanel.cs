namespace Vela.Client;

/// <summary>An official chooses the flag of a battle at which to use a skill.</summary>
public sealed class OfficialSkillSelectPanel : PanelLogic
{
    const string FlagPool = PoolManagerUtils.PoolKey.Prefab_FlagItem;
    const int First = 1, Second = 2;

    readonly List<SceneObject> _flags = [];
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
        foreach (var building in TemplateManager.GetTemplateData<BattleBuildingData>()?.GetAll() ?? [])
            if (building.BuildingType is First or Second && AssetManager.Spawn(FlagPool, Flag01) is { } flag)
            {
                _flags.Add(flag);
                flag.transform.AttachTo(prefabContainer.transform);
                flag.SetActive(true);
                BindButton(flag.FindChild<Button>("flagIcon"), () =>
                {
                    ObjectManager.mRole?.mPlayerMainPanel.Alive()?.PlayOfficialSkill([TemplateUtilTools.IntParse(building.ID)]);
                    HideSelf();
                });
            }
    }

    protected override void OnLeave()
    {
        foreach (var flag in _flags)
            AssetManager.Despawn(flag);
        _flags.Clear();
    }
}
