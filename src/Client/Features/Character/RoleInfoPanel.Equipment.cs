/*
 * Runs the equipment side of the role panel: the worn pieces, their gems, name, power and the
 * figure on the stage. InitEquipPanel finds the children and must run before InitInfoPanel, which
 * takes a button from bind_Equp. OpenEquipPanel registers callbacks and draws everything;
 * HideEquipPanel takes both back, with bEquipPart telling whether there is anything to take back.
 * In between, the callbacks redraw what a change touches.
 */
using static Vela.Client.AssemblerControl;

namespace Vela.Client;

public partial class RoleInfoPanel // the role, and what it wears
{
    /// <summary>
    /// Index 0 is position 1, as positions of equipment count from 1.
    /// </summary>
    readonly Transform[] equipPoints = new Transform[ItemDefine.EQUIPNUM];
    /// <summary>
    /// One flat row of gems, GEMNUM to a position: the first gem of position 2 has index GEMNUM.
    /// </summary>
    readonly SceneObject[] equipGemPoints = new SceneObject[ItemDefine.EQUIPNUM * ItemDefine.GEMNUM];
    /// <summary>
    /// Cells by position from 1, just for positions that hold a piece. ShowStats reads the count to
    /// see how little is worn.
    /// </summary>
    readonly Dictionary<int, NormalItem> selfEquipNorDic = [];
    UICommonBind bind_Equp = null!;
    UIText txt_RoleName_equp = null!, txt_Power = null!;
    UISceneBox box_RoleModel = null!;
    /// <summary>Of the role's properties, what follows each on the stage.</summary>
    (string Name, BindPropManager.BindCallBackDelelage Change)[] _lookHandlers = [];
    bool bEquipPart;
    bool _isEquipStale; // the panel was opened anew

    static RoleEquipDataView Worn => Instance.Get<RoleEquipDataView>()!;

    void InitEquipPanel()
    {
        bind_Equp = Child<UICommonBind>("bind_equp");
        box_RoleModel = Child<UISceneBox>("box_RoleModel");
        (txt_RoleName_equp, txt_Power) = (bind_Equp.Get<UIText>("txt_RoleName")!, bind_Equp.Get<UIText>("txt_Power")!);
        for (var i = 0; i < equipPoints.Length; i++)
            equipPoints[i] = bind_Equp.Get<SceneObject>($"Equip{i + 1}")!.transform;
        for (var i = 0; i < equipGemPoints.Length; i++)
            equipGemPoints[i] = bind_Equp.Get<SceneObject>($"Gem{i}")!;
        // Kept in a field because unbinding needs the same delegate instances that were bound;
        // lambdas written anew in HideEquipPanel would not match.
        _lookHandlers =
        [
            ("Hair", _ => OnEquipChange(AssembleElement.Hair, static look => look.hairId)), ("Cloth", _ => OnEquipChange(AssembleElement.Body, static look => look.clothId)),
            ("Weapon", _ => OnEquipChange(AssembleElement.Weapon, static look => look.weaponId)), ("Wing", _ => OnEquipChange(AssembleElement.Wing, static look => look.wingId)),
        ];
        InitMasters();
        InitGuards();
    }

    void OpenEquipPanel()
    {
        // Does nothing if the part is open and up to date, or if there is no role yet. When it is
        // open but stale, the drawing is repeated, while the registrations under !bEquipPart are
        // skipped so that they are not made twice.
        if (bEquipPart && !_isEquipStale || ObjectManager.mRole is not { } role)
            return;
        bind_Equp.sceneObject.SetActive(true);
        if (!bEquipPart)
        {
            Worn.AddEquipUpdataCallBack(UpdataEquipData);
            Guards.RegistGuardUpdateCallback(UpdateGuardData);
            role.equipRecordData.RegistCallback(UpdataEquipRecordData);
            // These are bound without a first call, since RoleModel.Show below puts the whole
            // figure on the stage; they follow later changes.
            foreach (var (name, change) in _lookHandlers)
                BindPropManager.BindProp(role, name, change);
        }
        BindPropManager.BindProp(role, "Name", OnRoleNameChanged, FirstCall: true);
        BindPropManager.BindProp(role, "BattleAbility", OnRolePowerChange, FirstCall: true);
        (bEquipPart, _isEquipStale) = (true, false);
        ShowEquipPanel();
        ShowJewelPanel();
        ShowGuardPanel();
        RoleModel.Show(box_RoleModel);
    }

    void HideEquipPanel()
    {
        bind_Equp.sceneObject.SetActive(false);
        Show("Guards", false);
        // Hiding a part that was not opened ends here, after the objects are switched off: nothing
        // is registered and no cells are out.
        if (!bEquipPart)
            return;
        bEquipPart = false;
        Worn.RemoveEquipUpdataCallBack(UpdataEquipData);
        Guards.UnRegistGuardUpdateCallback(UpdateGuardData);
        // The role may be gone by now. What hangs on it is then skipped, but the callbacks above
        // and the clearing below don't depend on it.
        if (ObjectManager.mRole is { } role)
        {
            role.equipRecordData.UnRegistCallback(UpdataEquipRecordData);
            BindPropManager.UnBindProp(role, "Name", OnRoleNameChanged);
            BindPropManager.UnBindProp(role, "BattleAbility", OnRolePowerChange);
            foreach (var (name, change) in _lookHandlers)
                BindPropManager.UnBindProp(role, name, change);
        }
        ClearEquips();
        ClearGuards();
        ClearMasters();
        box_RoleModel.ClearModels(destroyRoot: true);
    }

    /// <summary>The figure on the stage changes as the one in the world does.</summary>
    void OnEquipChange(AssembleElement part, Func<AssembleRoleForCustom, ushort> of)
    {
        // Needs both the look of the role and a living model on the stage, else the change is
        // ignored. An id of 0 means that nothing is worn in that part, so equip becomes false.
        if (ObjectManager.mRole?.GetAssemblerInfo() is { } look && box_RoleModel.selfModel.Alive() is { } model)
            Instance.Get<AssemblerControl>()!.EditSelfModel(of(look), part, 0, model, equip: of(look) != 0, box_RoleModel.EditModel);
    }

    void UpdataEquipData(int type, string index)
    {
        ShowEquipPanel();
        ShowJewelPanel(); // gems stay where the piece was, and count with the next one
        RefreshData(); // what lies in the bag is better or worse than something else now
    }

    void UpdataEquipRecordData(RecordMode mode, int key, EquipRecordItem row)
    {
        ShowJewelPanel();
        ShowBonuses();
    }

    void OnRoleNameChanged(IGameSceneObject? role)
    {
        var name = "";
        role?.QueryPropWideStr("Name", ref name);
        txt_RoleName_equp.text = name;
    }

    void OnRolePowerChange(IGameSceneObject? role) => txt_Power.text = ReadInt(role, "BattleAbility").ToString();

    static int ReadInt(IGameSceneObject? role, string name)
    {
        // Stays 0 without a role, so callers can treat a missing role like a property that is 0.
        var value = 0;
        role?.QueryPropInt(name, ref value);
        return value;
    }

    void ShowEquipPanel()
    {
        // Starts from nothing each time, so a piece that was taken off disappears and no cell is
        // left without an entry in the dictionary.
        ClearEquips();
        for (var position = 1; position <= ItemDefine.EQUIPNUM; position++)
        {
            // An empty position, or one for which no cell could be loaded, is passed over and gets
            // no entry.
            if (UtilsItem.GetEquipInfoByIdx(position) is not { } piece || UIManager.LoadNormalItem() is not { } cell)
                continue;
            cell.Open([new NormalItem.NormalItemParam { itemInfo = piece.itemInfo, btnAction = () => UIManager.CreatePanel<EquipTipsPanel>(true, [ShowTip.OpenType.Equip, piece]) }]);
            cell.transform.AttachTo(equipPoints[position - 1]);
            selfEquipNorDic[position] = cell;
        }
        ShowBonuses();
    }

    void ClearEquips()
    {
        foreach (var cell in selfEquipNorDic.Values)
            UIManager.RecycleNormalItem(cell);
        selfEquipNorDic.Clear();
    }

    void ShowJewelPanel()
    {
        for (var position = 1; position <= ItemDefine.EQUIPNUM; position++)
        {
            var gems = UtilsItem.GetGemInfoByIdx(position);
            // Place counts from 0 within its position, and gems may not be longer than GEMNUM, or
            // the index would run into the next position. An empty place has a null entry, which
            // hides its image.
            for (var place = 0; place < gems.Length; place++)
                equipGemPoints[(position - 1) * ItemDefine.GEMNUM + place].FindChild("Image")?.SetActive(gems[place] is not null);
        }
    }
}
