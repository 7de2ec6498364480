/*
 * Keeps the role's pets in step with the server's view of them and tells listeners what has
 * changed. The on_view methods find or make the PetData, let it read the object or table again,
 * and then call the listeners. FollowFight keeps curFightPet and lastFightPet as pets come and
 * change, and on_view_removeObject clears them. Every change passes through Tell, which marks the
 * sorted list as stale, so that pets sorts again when it is next asked for. When a view is created
 * all pets are forgotten, and only the uid of the last fighter is carried over.
 */
namespace Vela.Client;

/// <summary>What happened to a pet.</summary>
public enum DataChangeType { PetDelete, PetAdd, PetRemove, PetChange, SkillDelete, SkillAdd, SkillRemove, SkillChange, PillDelete, PillAdd, PillRemove, PillChange }

/// <summary>
/// The argument hangs on the type: the PetData for PetAdd and PetChange, its place as an int for
/// PetRemove, and null for the whole view and for skills and pills.
/// </summary>
public delegate void PetDataUpdataCallBack(object? arg, DataChangeType type);
public delegate void PetDataChangedCallBack(object? arg, DataChangeType type);
public delegate void PetUpdataCallBack();
public delegate void PetInfoUpdataCallBack();
public delegate void PetChangeCallBack(PetData pet);

/// <summary>The role's pets. They change with every blow of a fight: who draws them should do so once a frame.</summary>
public sealed class PetDataView() : RoleDataView(DataViewRecordNameDefine.VIEWPORT_PET.ToString())
{
    const string Skills = "pet_skill_rec", Pills = "pet_alchemic_rec";

    static readonly Comparer<PetData> Order = Comparer<PetData>.Create(SortPet);

    PetDataUpdataCallBack? petDataUpdataCallBack;
    PetUpdataCallBack? petUpdataCallBack;
    PetInfoUpdataCallBack? petInfoUpdataCallBack;
    PetChangeCallBack? petChangeCallBack;
    PetDataChangedCallBack? petDataChangedCallBack;
    /// <summary>Who fought last before the role came into this scene, where all pets are told anew.</summary>
    string _foughtLast = "";

    /// <summary>By their places.</summary>
    public SortedDictionary<int, PetData> petDataViewObjectItems { get; } = [];

    /// <summary>The one that is out with the role, and the one before, or that has just come back.</summary>
    public PetData? curFightPet { get; private set; }
    /// <inheritdoc cref="curFightPet"/>
    public PetData? lastFightPet { get; private set; }

    /// <summary>Another pet fights, or none, or the one that fights has changed.</summary>
    public UserDelegate petFightChangeCallBack { get; } = new();

    /// <summary>The one that fights first, then the strongest.</summary>
    public IReadOnlyList<PetData> pets => field is { } known && !_isStale ? known : field = Sorted();
    /// <summary>
    /// Set by whatever may change the order or the content; Sorted clears it. Between two changes
    /// the same list is handed out again.
    /// </summary>
    bool _isStale = true;

    List<PetData> Sorted()
    {
        _isStale = false;
        return [.. petDataViewObjectItems.Values.Order(Order)];
    }

    /// <summary>
    /// The sides are swapped for state, level and ability, so the higher one comes first, and kept
    /// for the place, so the lower one does. A pet that is out (1) at level 10 comes before one at
    /// rest (0) at level 30. Level counts before ability, and the place settles what is still
    /// equal.
    /// </summary>
    public static int SortPet(PetData a, PetData b) =>
        (b.petState, b.petLevel, b.petBattleAbility, a.index).CompareTo((a.petState, a.petLevel, a.petBattleAbility, b.index));

    public PetData? GetPetByIndex(int index) => petDataViewObjectItems.GetValueOrDefault(index);

    // One listener of each kind; the next one takes its place.

    public void RegistPetCountDataViewCallBack(PetUpdataCallBack callback) => petUpdataCallBack = callback;
    public void RegistPetDataViewCallBack(PetDataUpdataCallBack callback) => petDataUpdataCallBack = callback;
    public void RegistPetFightCallBack(PetChangeCallBack callback) => petChangeCallBack = callback;
    public void RegistPetInfoCallBack(PetInfoUpdataCallBack callback) => petInfoUpdataCallBack = callback;
    public void RegistPetListViewCallBack(PetDataChangedCallBack callback) => petDataChangedCallBack = callback;
    public void UnRegistPetCountDataViewCallBack() => petUpdataCallBack = null;
    public void UnRegistPetDataViewCallBack() => petDataUpdataCallBack = null;
    public void UnRegistPetFightCallBack() => petChangeCallBack = null;
    public void UnRegistPetInfoCallBack() => petInfoUpdataCallBack = null;
    public void UnRegistPetListViewCallBack() => petDataChangedCallBack = null;

    public void OnPetDataChanged(object? arg, DataChangeType type)
    {
        _isStale = true;
        petDataChangedCallBack?.Invoke(arg, type);
    }

    void Tell(object? arg, DataChangeType type)
    {
        _isStale = true;
        petDataUpdataCallBack?.Invoke(arg, type);
    }

    // What the server tells

    public override void on_create_view(string view_id, int capacity)
    {
        // Must be read before Forget clears both. The uid is kept and not the place, because the
        // pets are made anew and only the uid stays the same wherever a pet lies.
        _foughtLast = (lastFightPet ?? curFightPet)?.uid ?? "";
        Forget();
        // Passes what Tell says on to the list's listener. It replaces a callback registered
        // before the view was created, and one registered later replaces it.
        petDataUpdataCallBack = OnPetDataChanged;
    }

    public override void on_delete_view(string view_id)
    {
        Forget();
        Tell(null, DataChangeType.PetDelete);
    }

    /// <summary>
    /// Leaves the listeners and _foughtLast as they are.
    /// </summary>
    void Forget()
    {
        (curFightPet, lastFightPet, _isStale) = (null, null, true);
        petDataViewObjectItems.Clear();
    }

    public override void on_view_addObject(string view_id, string obj_index)
    {
        base.on_view_addObject(view_id, obj_index);
        // Without an object there is nothing to read, so no pet is added and nobody is told.
        if (GetView(view_id)?.GetObject(obj_index) is not { } o)
            return;
        var pet = new PetData { index = int.Parse(obj_index) };
        pet.Read(o);
        petDataViewObjectItems[pet.index] = pet;
        // A pet that is still out and was the last to fight is the last fighter again. One at rest
        // that fell and was not called back by hand may have fallen just now, but that can be
        // judged only once the server's time is known.
        if (pet.petState == 1 && pet.uid == _foughtLast)
            lastFightPet = pet;
        else if (pet is { petState: 0, isHandRest: 0, deadTime: > 0 })
            UtilTools.WhenTimeIsKnown(AwaitFallen);
        // Comes after lastFightPet is set and the pet is in its place, so listeners find both when
        // they are called.
        FollowFight(pet, hasChanged: false);
        Tell(pet, DataChangeType.PetAdd);
        petUpdataCallBack?.Invoke();
        // The count already includes this pet, so it is 1 for the first one.
        FirstPet.Meet(pet, petDataViewObjectItems.Count);

        // It has just fallen, in another scene or before the login. The player has done without one that fell long ago.
        void AwaitFallen(Args? args)
        {
            // Takes itself off the list of calls, so it judges once and not at each later
            // correction of the clock.
            UtilTools.CorrectionTime.RemoveCalls(AwaitFallen);
            // Time may have passed since the pet was added: its place may hold another object now,
            // or another pet may be out. The seconds must be from 0 to below RestSeconds. A fall 3
            // seconds "ahead" reads as 0 and counts, while one 6 seconds ahead stays at -6 and
            // does not.
            if (GetPetByIndex(pet.index) != pet || curFightPet is not null || pet.SecondsSinceDeath is < 0 or >= PetRules.RestSeconds)
                return;
            lastFightPet = pet;
            petFightChangeCallBack.ExecuteCalls(null);
        }
    }

    /// <summary>Who listens hears of each change once, when all of it is known.</summary>
    void FollowFight(PetData pet, bool hasChanged)
    {
        // Kept because curFightPet is overwritten below. If A is out and B goes out, A becomes the
        // last and B the current one, and both callbacks are called. If A merely changes while
        // out, it is both last and current, and petChangeCallBack stays silent. If A comes back,
        // it is the last one and none is current.
        var before = curFightPet;
        if (before is not null && (before == pet || pet.petState == 1))
            (lastFightPet, curFightPet, hasChanged) = (before, null, true);
        if (pet.petState == 1)
            curFightPet = pet;
        if (hasChanged)
            petFightChangeCallBack.ExecuteCalls(null);
        if (pet.petState == 1 && before != pet)
            petChangeCallBack?.Invoke(pet);
    }

    /// <summary>Nobody waits for one that is gone.</summary>
    public override void on_view_removeObject(string view_id, string obj_index)
    {
        var index = int.Parse(obj_index);
        // Worked out before the two are cleared, since afterwards nothing shows that the pet had
        // fought.
        var hasFought = curFightPet?.index == index || lastFightPet?.index == index;
        if (curFightPet?.index == index)
            curFightPet = null;
        if (lastFightPet?.index == index)
            lastFightPet = null;
        petDataViewObjectItems.Remove(index);
        // Told only after the pet is out of the dictionary, so that a listener that looks it up no
        // longer finds it.
        if (hasFought)
            petFightChangeCallBack.ExecuteCalls(null);
        Tell(index, DataChangeType.PetRemove);
        petUpdataCallBack?.Invoke();
    }

    public override void on_view_object_prop_changed(IGameObject obj, string strName, Value value)
    {
        if (Find(obj) is not { } pet)
            return;
        pet.Read(obj);
        // These two properties matter to the listeners of the fight even when the pet is not out,
        // so they are told in any case.
        FollowFight(pet, hasChanged: strName is "HandRest" or "DeadTime");
        Tell(pet, DataChangeType.PetChange);
        petUpdataCallBack?.Invoke();
        petInfoUpdataCallBack?.Invoke();
    }

    public override void on_view_object_prop_add(IGameObject obj, string strName, Value value) => on_view_object_prop_changed(obj, strName, value);

    /// <summary>
    /// An object whose name is no number, or whose place holds no pet, gives null, and the callers
    /// then ignore the change.
    /// </summary>
    PetData? Find(IGameObject o) => int.TryParse(o.GetIdent(), out var index) ? GetPetByIndex(index) : null;

    /// <summary>
    /// Takes in the rows without telling anybody.
    /// </summary>
    public override void on_view_object_table_add(IGameObject obj, GameTable table) => Read(obj, table);

    public override void on_view_object_table_clear(IGameObject obj, GameTable table)
    {
        if (Read(obj, table))
            Tell(null, table.GetName() == Skills ? DataChangeType.SkillRemove : DataChangeType.PillRemove);
    }

    public override void on_view_object_table_new_row(IGameObject obj, GameTable table, int nRow)
    {
        if (Read(obj, table))
            Tell(null, table.GetName() == Skills ? DataChangeType.SkillAdd : DataChangeType.PillAdd);
    }

    public override void on_view_object_table_remove_row(IGameObject obj, GameTable table, int nRow)
    {
        // The row is still in the table at this point, so it has to be left out by number. Of rows
        // 0, 1 and 2 without row 1, the last one moves up to place 1.
        if (Read(obj, table, without: nRow))
            Tell(null, table.GetName() == Skills ? DataChangeType.SkillRemove : DataChangeType.PillRemove);
    }

    public override void on_view_object_table_value_changed(IGameObject obj, GameTable table, int nRow, int nCol)
    {
        if (Read(obj, table))
            Tell(null, DataChangeType.SkillChange);
    }

    /// <summary>
    /// Reads the whole record again, whatever has changed in it. True means that the pet is known
    /// and the table is one of the two, so callers that find it is not Skills may take it for
    /// Pills.
    /// </summary>
    bool Read(IGameObject o, GameTable table, int without = -1)
    {
        if (Find(o) is not { } pet)
            return false;
        switch (table.GetName())
        {
            case Skills:
                pet.ReadSkills(table, without);
                return true;
            case Pills:
                pet.ReadPills(table, without);
                return true;
            default:
                return false;
        }
    }
}
