namespace Vela.RedPoint;

/// <summary>The bag has something for a beast that fights or could, or one of them waits with all it needs.</summary>
public sealed class BeastEquipRPNode : RedPointNode
{
    CRoleObject? _role;

    public override void SetListeners()
    {
        base.SetListeners();
        _role = ObjectManager.mRole;
        Client.Instance.Get<BeastBoxDataView>()!.RegistBeastBoxUpdateCallback(OnGear);
        Client.Instance.Get<BeastEquipBoxDataView>()!.RegistBeastEquipUpdateCallback(OnGear);
        _role?.beastFightRecordData.RegistCallback(OnFight);
        BindPropManager.BindProp(_role, "ExpendNum", OnPlaces);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        Client.Instance.Get<BeastBoxDataView>()!.UnRegistBeastBoxUpdateCallback(OnGear);
        Client.Instance.Get<BeastEquipBoxDataView>()!.UnRegistBeastEquipUpdateCallback(OnGear);
        _role?.beastFightRecordData.UnRegistCallback(OnFight);
        BindPropManager.UnBindProp(_role, "ExpendNum", OnPlaces);
        _role = null;
    }

    void OnGear(UpdataType type, string index) => Evaluate();
    void OnFight(RecordMode mode, int beast, BeastFightRecordItem row) => Evaluate();
    void OnPlaces(Client.Core.IGameSceneObject? role) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = false;
        foreach (var beast in TemplateManager.GetTemplateData<BeastConfigData>()?.GetAll() ?? [])
            if (BeastRules.IsEligible(beast.ID) && (BeastRules.HasBetter(beast.ID, orAsGood: true) || BeastRules.IsReady(beast.ID)))
            {
                ShowRed = true;
                return;
            }
    }
}

/// <summary>Some worn piece can be strengthened, and there is something to feed it.</summary>
public sealed class BeastUpgradeRPNode : RedPointNode
{
    public override void SetListeners()
    {
        base.SetListeners();
        Client.Instance.Get<BeastBoxDataView>()!.RegistBeastBoxUpdateCallback(OnBox);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        Client.Instance.Get<BeastBoxDataView>()!.UnRegistBeastBoxUpdateCallback(OnBox);
    }

    void OnBox(UpdataType type, string index) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = Client.Instance.Get<BeastBoxDataView>()!.GetCount() > 0
            && Client.Instance.Get<BeastEquipBoxDataView>()!.GetAllBesatEquipItem()?.Exists(static piece => !BeastEquipBoxDataView.IsFull(piece)) == true;
    }
}
