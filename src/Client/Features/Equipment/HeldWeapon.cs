namespace Vela.Client;

/// <summary>A weapon on the stage of a panel, as the role will hold it. It lies across.</summary>
public static class HeldWeapon
{
    /// <summary>Other pieces aren't shown so, nor is any in a game that doesn't say how they look.</summary>
    public static bool Show(UISceneBox stage, EquipItemInfo piece)
    {
        const int weapon = 1;
        if (UtilsItem.GetEquipPosition(piece.strEquipType) != weapon || ObjectManager.mRole is not { } role || TemplateManager.GetTemplateData<WornLookData>() is not { isEmpty: false } looks)
            return false;
        var look = looks.GetTemplate(piece.strID, allowNull: true)?.On(role.job, role.sex) ?? 0;
        var held = AssemblerControl.AssembleRoleForCustom.Of(role.sex, role.job, 0, 0, look, 0, 0)?.weaponId ?? 0;
        Instance.Get<AssemblerControl>()!.LoadUIModelByResPath(AssemblerControl.LoadModelEnum.Default, AssemblerControl.LEVELSTAGE, 1, stage,
            UtilTools.GetResourceAssetPath(held), static (model, _) => LayAcross(model), isChangeRot: true);
        return true;
    }

    public static void Hide(UISceneBox stage) => Instance.Get<AssemblerControl>()!.DestoryUIModel(stage, AssemblerControl.LoadModelEnum.Default, destroyRoot: true);

    /// <summary>Its middle comes to that of the picture, and it is as long as there is room.</summary>
    static void LayAcross(SceneObject model)
    {
        const float length = 1.95f, height = 1.02f, turn = 50;
        if (model.GetInChildren<MeshRenderer>(inactive: true)?.mesh is not { } mesh)
            return;
        var (lies, scale) = (Rotation.FromEuler(new(0, 0, turn)), length / mesh.bounds.Size.Y);
        model.transform.SetLocal(new Vector3(0, height, 0) - Vector3.Transform(mesh.bounds.Center * scale, lies), lies, new(scale));
    }
}
