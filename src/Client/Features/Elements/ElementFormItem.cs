namespace Vela.Client;

/// <summary>What an <see cref="ElementFormItem"/> shows.</summary>
public sealed class ElementFormParam
{
    public string name = "";
    /// <summary>The step that brings this look; 0 when it comes otherwise.</summary>
    public int step;
    public int resID;
    /// <summary>The same number, and that of its place on the stage.</summary>
    public string resTrsID = "";
    /// <summary>The stage; empty for the usual one.</summary>
    public string sceneBoxType = "";

    public static ElementFormParam Of(int skin, int step) => new()
    {
        name = GetString(skin, StringType.ElementSkinName), step = step, resID = skin, resTrsID = $"{skin}_1", sceneBoxType = MountConfigData.GetTpl(skin) is null ? "" : "HorseSceneBox",
    };

    /// <summary>Mounts stand on the ground, things by themselves.</summary>
    public static ElementFormParam On(ElementItem element, int skin, int step)
    {
        var form = Of(skin, step);
        if (element.ElementType is not (ElementType.RIDE_ELEMENT or ElementType.SERVANT_ELEMENT))
            form.sceneBoxType = "EquipSceneBox";
        return form;
    }
}

/// <summary>A card with one look of an element: its model, its name and step, and for mounts what they can do.</summary>
public sealed class ElementFormItem : SubPanelLogic
{
    const int Place = 1;
    const string Tier = "12", FromElsewhere = "402";

    Text txt_Name = null!;
    Text? txt_Step;
    UISceneBox box_Model = null!;
    SceneObject? multiFlag, flyFlag;
    ElementFormParam data = new();
    int resid_Old;
    string resTrs_Old = "";

    public override void OnInit()
    {
        (txt_Name, box_Model) = (Child<Text>("txt_Name"), Child<UISceneBox>("box_Model"));
        (txt_Step, multiFlag, flyFlag) = (ChildIfAny<Text>("txt_Step"), ChildIfAny("RideType"), ChildIfAny("RideType_Fly"));
    }

    /// <param name="args">An <see cref="ElementFormParam"/>.</param>
    public override void OnOpen(Args? args)
    {
        if (args is not [ElementFormParam given, ..])
            return;
        data = given;
        ShowTexts();
        var mount = MountConfigData.GetTpl(data.resID);
        multiFlag.Alive()?.SetActive(mount is { CarriesTwo: true });
        flyFlag.Alive()?.SetActive(mount is { CanFly: true });
        if (IsAnother)
            LoadModel();
    }

    /// <summary>The same, but only another model changes anything.</summary>
    public override void OnRefresh(Args? args)
    {
        if (args is not [ElementFormParam given, ..])
            return;
        data = given;
        if (!IsAnother)
            return;
        ShowTexts();
        LoadModel();
    }

    bool IsAnother => (data.resID, data.resTrsID) != (resid_Old, resTrs_Old);

    void ShowTexts()
    {
        if (txt_Step.Alive() is { } step)
            step.text = data.step != 0
                ? Local(Tier, GetString(data.step, StringType.Steps))
                : GetString(FromElsewhere, StringType.ItemType);
        txt_Name.text = data.name;
    }

    void LoadModel()
    {
        (resid_Old, resTrs_Old) = (data.resID, data.resTrsID); // the one that is asked for: another may be wanted before it has come
        Instance.Get<AssemblerControl>()!.LoadUIModel(AssemblerControl.LoadModelEnum.Default, data.sceneBoxType.Length > 0 ? data.sceneBoxType : AssemblerControl.LEVELSTAGE,
            Place, box_Model, data.resID.ToString(), null, isChangeRot: true);
    }

    /// <summary>Shows that it has grown.</summary>
    public void OnElementUpgrade(int effectID)
    {
        if (box_Model.selfModel.Alive() is { } model)
            Instance.Get<DEffectControl>()?.CreateEffect(effectID, model.transform.position, hasWeight: true, static effect => effect.SetLayerRecursively(GameLayer.Layer_UIModel));
    }

    protected override void OnLeave()
    {
        box_Model.ClearModels(null, destroyRoot: true);
        (resid_Old, resTrs_Old) = (0, "");
    }
}
