namespace Vela.Client;

/// <summary>Shows somebody by the number of its kind on the stage of a page.</summary>
static class BossFigure
{
    const int Place = 1;

    public static void Show(UISceneBox stage, int npc)
    {
        Clear(stage);
        if (AvatarData.GetTpl((FuncNpcData.GetTpl(npc) ?? NpcData.GetTpl(npc))?.AvatarId ?? 0) is { } look)
            Instance.Get<AssemblerControl>()?.LoadUIModelByResPath(AssemblerControl.LoadModelEnum.Default, AssemblerControl.LEVELSTAGE, Place, stage, UtilTools.GetResourceAssetPath(look.Bone), null, isChangeRot: true);
    }

    /// <summary>One that still loads stays away, too.</summary>
    public static void Clear(UISceneBox stage) => Instance.Get<AssemblerControl>()?.DestoryUIModel(stage, AssemblerControl.LoadModelEnum.Default, destroyRoot: true);
}
