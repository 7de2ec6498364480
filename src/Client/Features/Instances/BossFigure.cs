namespace Vela.Client;

/// <summary>Shows somebody by the number of its kind on the stage of a page.</summary>
static class BossFigure
{
    const int Place = 1;
    const string Stage = "BeastSceneBox";
    /// <summary>In metres.</summary>
    const float Height = 2.2f, Width = 1.6f;

    public static void Show(UISceneBox stage, int npc)
    {
        Clear(stage);
        if (AvatarData.GetTpl((FuncNpcData.GetTpl(npc) ?? NpcData.GetTpl(npc))?.AvatarId ?? 0) is { } look)
            Instance.Get<AssemblerControl>()?.LoadUIModelByResPath(AssemblerControl.LoadModelEnum.Default, Stage, Place, stage, UtilTools.GetResourceAssetPath(look.Bone),
                static (model, _) => Fit(model), isChangeRot: true);
    }

    /// <summary>The same with all that it wears.</summary>
    public static void ShowDressed(UISceneBox stage, int npc)
    {
        var look = new AssemblerControl.AssembleRoleForCustom();
        look.SetData(AvatarData.GetTpl((FuncNpcData.GetTpl(npc) ?? NpcData.GetTpl(npc))?.AvatarId ?? 0));
        Instance.Get<AssemblerControl>()?.LoadThirdRoleModel(AssemblerControl.LoadModelEnum.Default, Stage, Place, stage, look, Fit, isChangeRot: true);
    }

    /// <summary>Whoever is too large for the stage stands there smaller.</summary>
    static void Fit(SceneObject model)
    {
        if (model.GetInChildren<SkinnedMeshRenderer>() is { mesh: { } body })
            model.transform.localScale *= Math.Min(1, Math.Min(Height / body.bounds.Size.Y, Width / body.bounds.Size.X));
    }

    /// <summary>One that still loads stays away, too.</summary>
    public static void Clear(UISceneBox stage) => Instance.Get<AssemblerControl>()?.DestoryUIModel(stage, AssemblerControl.LoadModelEnum.Default, destroyRoot: true);
}
