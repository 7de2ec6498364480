/*
 * Makes an item from materials and money that the client proposes. OnCompose reads the request,
 * WhyNotCompose checks all of it without changing anything, and only then does Compose take the
 * costs and roll for success. Each material is counted apart as bound and free, because bound
 * material makes the result bound. Compose and TakeSome check no amounts themselves, so they rely
 * on those checks having passed.
 */
using static Vela.Client.CRoleObject.AFMFunction;

namespace Vela.Server;

public partial class Player // what it makes by recipe
{
    const int NotLearnt = 615201, CostMissing = 615202, NoRoomForIt = 615203;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_COMPOSE_ITEM)]
    void OnCompose(ValueList args)
    {
        var recipe = int.TryParse(args.GetString(0, ""), out var id) ? World.Tables.Get<ItemComposeData>().GetTemplate(id, allowNull: true) : null;
        var pieces = new Dictionary<string, (int Bound, int Free)>();
        // From the third argument on come triples of item, bound count and free count. An
        // incomplete triple at the end is ignored, a repeated item keeps its last counts, and an
        // unreadable count becomes -1, which IsPaid refuses.
        for (var at = 2; at + 3 <= args.GetCount(); at += 3)
            pieces[args.GetString(at, "")] = (args.GetInt32(at + 1, -1), args.GetInt32(at + 2, -1));
        var refusal = WhyNotCompose(recipe, pieces);
        if (refusal != 0)
            Notify(refusal);
        // The client gets an answer in every case; 0 stands for a refusal as well as for a failed
        // roll.
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ITEM_COMPOSE, refusal == 0 && Compose(recipe!, pieces) ? 1 : 0);
    }

    /// <summary>The notice that says why it can't be; 0 when it can.</summary>
    int WhyNotCompose(ItemCompose? recipe, Dictionary<string, (int Bound, int Free)> pieces)
    {
        if (recipe is null || !IsOpen(AFM_ITEM_COMPOSE) || !ComposeRules.Knows(recipe, Level, Object.Int("TrainStateLevel")))
            return NotLearnt;
        // Equal counts together with every cost paid mean that nothing foreign is among the
        // pieces. The split must match exactly: for a cost of 5, 2 bound and 3 free will do, 3 and
        // 3 won't.
        if (recipe.Items.Length != pieces.Count || recipe.Items.Any(cost => !IsPaid(cost.Id, cost.Count)) || recipe.Money.Any(cost => Money(cost.Type) < cost.Count))
            return CostMissing;
        return Fits(recipe.ID.ToString(), 1) ? 0 : NoRoomForIt;

        bool IsPaid(string item, int count) => pieces.TryGetValue(item, out var given) && given is { Bound: >= 0, Free: >= 0 } && given.Bound + given.Free == count
            && CountInBag(item, isBound: true) >= given.Bound && CountInBag(item, isBound: false) >= given.Free;
    }

    /// <summary>What it takes is gone also when nothing comes of it. What was made of bound things is bound, too.</summary>
    bool Compose(ItemCompose recipe, Dictionary<string, (int Bound, int Free)> pieces)
    {
        foreach (var (item, (bound, free)) in pieces)
        {
            TakeSome(item, bound, isBound: true);
            TakeSome(item, free, isBound: false);
        }
        foreach (var (type, amount) in recipe.Money)
            AddMoney(type, -amount);
        if (!Succeeds(recipe.ComposeRate))
            return false;
        Give(recipe.ID.ToString(), 1, isBound: pieces.Values.Any(static given => given.Bound > 0), isTold: false);
        Did(new Crafting(recipe.ID.ToString()));
        return true;
    }

    [Deed]
    void CountCrafting(Crafting made) => Progress(static task => task.TaskType == TaskType.SubType.TASK_RULE_COMPOSE_ITEM);

    GameViewObject[] Stacks(string id, bool isBound) => [.. HomeOf(id).Items.Where(item => item.Text("Config") == id && IsBound(item) == isBound)];

    int CountInBag(string id, bool isBound) => Stacks(id, isBound).Sum(static item => item.Int("Amount"));

    void TakeSome(string id, int count, bool isBound)
    {
        // Stacks answers an array, so taking from the bag can't disturb the loop. A count of 7
        // over stacks of 5 and 4 takes 5, then 2; later stacks give 0 and are skipped.
        foreach (var stack in Stacks(id, isBound))
        {
            var some = Math.Min(count, stack.Int("Amount"));
            if (some > 0)
                Take(stack, some, HomeOf(id));
            count -= some;
        }
    }
}

/// <summary>Something was made by recipe.</summary>
public readonly record struct Crafting(string Item);
